// Small helpers that developers put into a scene they work in. No scene of the game has them.
#pragma once
#include "engine/scene/object.h"

class CorneringCurve;
class Text;

// The way its object takes during a race, a point for every 5 units.
class RacingLineRecorder : public Component {
public:
    List<Vec3> recording;
    void OnStep() override;
    static void Describe(Type<RacingLineRecorder>& type);
};

// Shows and logs what is held or moved on any device, as "LeftX -".
class LogInput : public Component {
public:
    Ref<Text> display; // keeps the last 20 lines; may be absent
    void OnFrame() override;
    static void Describe(Type<LogInput>& type);

private:
    void Note(std::string_view part, float value);
};

// Shows the way of every stick and trigger of the first nine pads as "Joy1Axis2: 0.5", and all keys held.
class LogInputChannels : public Component {
public:
    Ref<Text> display; // on the same object when none is named
    void OnFrame() override;
    static void Describe(Type<LogInputChannels>& type);
};

class FandAllWithTag : public Component {
public:
    std::string tagToFind;
    List<Ref<Object>> results;
    void OnFrame() override;
    static void Describe(Type<FandAllWithTag>& type);
};

class LerpCornering : public Component {
public:
    List<Ref<CorneringCurve>> curves;
    static void Describe(Type<LerpCornering>& type);
};

struct CurveEntry {
    std::string name;
    Curve curve;
    static void Describe(Type<CurveEntry>& type);
};

class CurveLibrary : public Component {
public:
    List<CurveEntry> entries;
    static void Describe(Type<CurveLibrary>& type);
};

// Scenes may still name it.
class QuietFan : public Component {
public:
    void OnCreated() override;
    static void Describe(Type<QuietFan>&) {}
};

void AddWorkbenchTypes(Types& types); // of the whole room
