// Tools that write something new from what authors give them: a blurred picture, normals, texts. They stand
// in scenes of the authors' own; what they write lands in the game's own folder.
#pragma once
#include "engine/scene/object.h"
#include "engine/stage/shape.h"
#include "engine/stage/texture.h"

// Tells for each pixel of a wheel how far it is smeared when the wheel turns: red is the least angle, in
// degrees to each side, at which anything can be seen there; green the pixel as it stands, blue as it is
// after 45 degrees. Writes SaveImages/Blurred.png.
class BlurMaker : public Component {
public:
    std::string source; // a texture's name; only its red counts
    std::shared_ptr<Texture> result;
    void OnStarted() override;
    static void Describe(Type<BlurMaker>& type);

    static std::shared_ptr<Texture> Blur(const Texture& source);
};

// Gives a mesh with edges the normals of a smooth one, so that shaders can pull its edges apart without gaps.
// They stand in the colours of the merged mesh, as x, y and z.
class WheelMaker : public Component {
public:
    std::string polygonal, smooth; // names of meshes
    Ref<Shape> output;             // shows the merged one
    std::shared_ptr<Mesh> merged;
    void OnStarted() override;
    static void Describe(Type<WheelMaker>& type);

    static std::shared_ptr<Mesh> Merge(const Mesh& polygonal, const Mesh& smooth);
};

// Takes sizes and lifts out of the pit wall's messages, and moves a single coloured letter at their beginning
// into a text of its own: "[BOX]" gets an icon "[BOX_I]".
class FixPitmessages : public Component {
public:
    std::string listOfKeys;           // a text from content, a key a line
    List<std::string> languagesToFix; // texts from content; each is written anew under its own name
    void Fix();
    static void Describe(Type<FixPitmessages>& type);

    static std::string FixLine(const std::string& line, const std::string& key); // answers two lines
};
