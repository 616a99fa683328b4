// Live pictures of the scene on a screen: a camera draws what a rectangle shows, in as many pixels as that
// takes. Several rectangles may show one camera. One that nobody shows costs nothing.
#pragma once
#include "engine/canvas/graphic.h"
#include "engine/stage/camera.h"

class UICamera : public Component {
public:
    Ref<Camera> myCamera;
    Ref<Picture> myImage;    // beside it; made when there is none
    float forceFraction = 0; // not 0: the picture is that share of the screen wide

    void SetSourceCamera(const std::string& name); // of its object
    void SetSourceCamera(const Ref<Camera>& camera) { myCamera = camera; }

    void OnEnabled() override;
    void OnLate() override;
    static void Describe(Type<UICamera>& type);
};

// Gives the cameras their pictures, after everybody has asked. One a scene.
class UICameraTexturePool : public Component {
public:
    enum class TextureNeedState { None, Keep, New };
    static constexpr int Tolerance = 8; // pixels by which a picture may be too large or too small

    static void RequestTexture(const Ref<Camera>& camera, glm::ivec2 size, const Ref<Picture>& image,
                               std::uint64_t frame);
    static TextureNeedState GetTextureNeedState(const Texture* texture, glm::ivec2 wanted);
    static void ResetPool() { requests.clear(); }

    void OnCreated() override { ResetPool(); }
    void OnLate() override;
    static void Describe(Type<UICameraTexturePool>& type);

private:
    struct TextureRequest {
        Ref<Camera> camera;
        glm::ivec2 size{0};
        std::uint64_t frame = 0; // of the last request
        List<Ref<Picture>> targets;
    };
    static void Serve(TextureRequest& request, std::uint64_t frame);
    static inline List<TextureRequest> requests;
};

// Moves the vanishing point of a camera into the middle of this rectangle.
class PinVP : public Component {
public:
    Ref<Camera> myCamera;
    void OnLate() override;
    static void Describe(Type<PinVP>& type);
};

// How much a camera sees, by the shape of what it draws into.
class FOVByRatio : public Component {
public:
    struct FOVByRatioData {
        Vec2 resolution{16, 9};
        float fov = 50;           // degrees from bottom to top
        bool blendToNext = false; // between this shape and the next wider one
        float Ratio() const { return resolution.x / resolution.y; }
        static void Describe(Type<FOVByRatioData>& type);
    };
    Ref<Camera> camera;
    List<FOVByRatioData> fovByRatioData;

    float For(float aspect) const;
    void OnCreated() override;
    void OnLate() override;
    static void Describe(Type<FOVByRatio>& type);
};
