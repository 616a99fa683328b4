/*
 * Records the line an object takes through a race, shows what the input devices report, and
 * registers the component types of the tools. LogInput sends each part of each device through
 * Note, which adds to a running list, while LogInputChannels writes its whole text anew each
 * frame. The Describe methods name the fields of each type, and AddWorkbenchTypes hands the types
 * over in groups.
 */
#include "game/tools/workbench.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/canvas/text.h"
#include "engine/input/input.h"
#include "engine/scene/pose.h"
#include "engine/scene/search.h"
#include "game/car/driver/cornering_curve.h"
#include "game/tools/aids.h"
#include "game/tools/benches.h"
#include "game/tools/console.h"
#include "game/tools/frame_times.h"
#include "game/tools/language_tester.h"
#include "game/tools/makers.h"
#include "game/tools/race_benches.h"
#include "game/tools/race_marks.h"
#include "game/tools/sound_benches.h"
#include "game/tweaks/race.h"

void RacingLineRecorder::OnStep() {
    const Vec3 at = WorldPose(Owner()).position;
    // The first point is taken as soon as the race runs; the test for empty also keeps back() from
    // an empty list. Later points are measured from the last one kept, so at 2 units a step the
    // distances are 2, 4 and 6, and every third step is recorded.
    if (TWK::RaceState == "Racing" && (recording.empty() || glm::distance(recording.back(), at) > 5))
        recording.push_back(at);
}

void LogInput::OnFrame() {
    const DeviceState& devices = Owner().InWorld().Use<Input>().Devices();
    // Made anew each frame, so it holds nothing from the frame before.
    Parts parts;
    parts.Take(devices);
    for (const KeyName& key : AllKeys())
        Note(key.name, parts.Now(key.key));
    for (int part = 0; part < Parts::MousePartCount; ++part)
        Note(Parts::Name(DeviceKind::Mouse, part), parts.Now(Parts::MouseAt + part));
    for (const Pad& pad : devices.pads) {
        // Each pad gets its own block of PadPartCount places behind the others. Add gives the
        // block's start, and the same offset must serve both Take and Now.
        const int at = parts.Add(PadPartCount);
        parts.Take(pad, at);
        for (int part = 0; part < PadPartCount; ++part)
            Note(Parts::Name(DeviceKind::Pad, part), parts.Now(at + part));
    }
}

void LogInput::Note(std::string_view part, float value) {
    // A part at rest says nothing. One that is held is noted again in each frame, since no earlier
    // value is kept to compare with.
    if (value == 0)
        return;
    const std::string line = std::string(part) + (value > 0 ? " +" : " -");
    Log(Level::Information, line);
    if (!display)
        return;
    std::string text = display->text + line + "\n";
    // Each line ends with a line break, so counting these counts the lines. A call adds one line,
    // so dropping the oldest once there are 21 keeps the display at 20.
    if (std::ranges::count(text, '\n') > 20)
        text.erase(0, text.find('\n') + 1);
    display->Set(std::move(text));
}

void LogInputChannels::OnFrame() {
    const DeviceState& devices = Owner().InWorld().Use<Input>().Devices();
    std::string lines;
    // Shows nine pads at most, and of each only the parts from PadLeftX on. Both numbers are
    // counted from 1, so the first pad's PadLeftX appears as Joy1Axis1.
    for (std::size_t pad = 0; pad < std::min<std::size_t>(devices.pads.size(), 9); ++pad)
        for (int part = PadLeftX; part < PadPartCount; ++part)
            if (const float way = devices.pads[pad].parts[static_cast<std::size_t>(part)]; way != 0)
                lines += "Joy" + std::to_string(pad + 1) + "Axis" + std::to_string(part - PadLeftX + 1) +
                         ": " + NumberText(way) + "\n";
    for (const KeyName& key : AllKeys())
        if (devices.keys.test(static_cast<std::size_t>(key.key)))
            lines += std::string(key.name) + "\n";
    // Set even when no line was written, so that the display goes blank once everything is let go.
    if (display)
        display->Set(std::move(lines));
}

void QuietFan::OnCreated() {
    Log(Level::Information, "DEPRECATED: QuietFan is no longer needed.");
}

void FandAllWithTag::OnFrame() {
    // Searches the world again each frame, so results follows objects that come and go. While the
    // tag is empty, the last results stay.
    if (!tagToFind.empty())
        results = FindAllTagged(Owner().InWorld(), tagToFind);
}

void RacingLineRecorder::Describe(Type<RacingLineRecorder>& type) {
    type.field("recording", &RacingLineRecorder::recording);
}
void LogInput::Describe(Type<LogInput>& type) {
    type.field("display", &LogInput::display);
}
void LogInputChannels::Describe(Type<LogInputChannels>& type) {
    type.link("display", &LogInputChannels::display, Link::Here);
}
void FandAllWithTag::Describe(Type<FandAllWithTag>& type) {
    type.field("tagToFind", &FandAllWithTag::tagToFind).field("results", &FandAllWithTag::results);
}
void LerpCornering::Describe(Type<LerpCornering>& type) {
    type.field("curves", &LerpCornering::curves);
}
void CurveEntry::Describe(Type<CurveEntry>& type) {
    type.field("name", &CurveEntry::name).field("curve", &CurveEntry::curve);
}
void CurveLibrary::Describe(Type<CurveLibrary>& type) {
    type.field("entries", &CurveLibrary::entries);
}

// Each type named here must be complete, which is why the headers of all the benches are included
// above. A new bench needs both its header there and its name in one of these groups.
void AddWorkbenchTypes(Types& types) {
    types.add<RacingLineRecorder, LogInput, LogInputChannels, FandAllWithTag, LerpCornering, CurveLibrary,
              QuietFan>();
    types.add<BlurMaker, WheelMaker, FixPitmessages>();
    types.add<FramePhases, FPSDisplay, FPSCounter, ShowResolution, RaceMarks>();
    types.add<CaptureScreen, FlyCamera2, DebugGraphicRaycaster, HideHud>();
    types.add<DebugConsole, HackInTweaks>();
    types.add<BenchSwitch, ChanceTest, RotateArrayTest, PlayerPrefsTest, TestRiskyCoroutines, GetScreenPos,
              SpinWithController, FadeInFadeOut>();
    types.add<TestClamp, TestProperty, PolyTest, ChildOrder, GrabReflectionTex, BlahBlah, SwitchScene>();
    types.add<MusicTest, NoiseTester, OneShotTest, ReuseTest, LanguageTester, LanguageTesterSource>();
    types.add<AllCarSpawner, PitAdvantageChecker, DebugUpgrades, DebugCollision, DebugAxesReadout>();
}
