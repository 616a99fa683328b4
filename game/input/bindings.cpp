// The part of the detector that keeps the keys of player 1.
#include "engine/base/text.h"
#include "game/core/data/player_file.h"
#include "game/core/data/tweaks.h"
#include "game/core/text/locale.h"
#include "game/input/detector.h"
#include "game/tweaks/settings.h"
#include <algorithm>

namespace {
constexpr const char* SavedAs = "KEYBINDS";

struct OwnKeys { // the first keyboard map: the one that players may change
    InputPlayer& player;
    std::size_t map;
    const List<BoundPart>& Parts() const { return player.Maps()[map].parts; }
};

OwnKeys KeysOf(InputPlayer& player) {
    const auto& maps = player.Maps();
    const auto found = std::ranges::find(maps, DeviceKind::Keyboard, &PlayerMap::kind);
    if (found == maps.end())
        throw Fault("player 1 has no keyboard map");
    return {player, static_cast<std::size_t>(found - maps.begin())};
}

// "RightStickX +" is the tweak Bind_RightStickX_Plus.
std::string TweakName(const std::string& name) {
    std::string tweak = "Bind_";
    for (const char letter : name)
        tweak += letter == ' '   ? "_"
                 : letter == '-' ? "Minus"
                 : letter == '+' ? "Plus"
                                 : std::string(1, letter);
    return tweak;
}

void Show(const std::string& name, int key) {
    const std::string text(NameOfKey(key));
    Tweaks::SetString(TweakName(name), ControllerDetector::LocaliseKeyboardKeyCode(text));
}

void Bind(const OwnKeys& keys, const std::string& name, int key) {
    for (std::size_t i = 0; i < keys.Parts().size(); ++i)
        if (keys.Parts()[i].name.Text() == name)
            keys.player.Rebind(keys.map, i, key);
    Show(name, key);
}
} // namespace

std::string ControllerDetector::LocaliseKeyboardKeyCode(const std::string& keyName) {
    std::string key = "[KB_";
    for (const char letter : keyName)
        key += letter == ' ' ? '_' : static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    key += "]";
    return Locale::Exists(key) ? Locale::Get(key) : keyName;
}

std::string ControllerDetector::BindingString() {
    std::string text;
    for (const BoundPart& bound : KeysOf(Devices().Player(0)).Parts())
        text += (text.empty() ? "" : ",") + bound.name.Text() + "=" + std::string(NameOfKey(bound.part));
    return text;
}

void ControllerDetector::ApplyBindingString(const std::string& bindings) {
    const OwnKeys keys = KeysOf(Devices().Player(0));
    for (const std::string_view entry : Split(bindings, ',')) {
        const std::size_t equals = entry.find('=');
        if (equals == entry.npos)
            continue;
        const auto key = keyCodeLookup.find(std::string(entry.substr(equals + 1)));
        if (key != keyCodeLookup.end())
            Bind(keys, std::string(entry.substr(0, equals)), key->second);
    }
}

void ControllerDetector::SaveGlobals() {
    PlayerFile::SetString(SavedAs, BindingString());
}

void ControllerDetector::DefaultBindings() {
    ApplyBindingString(TWK::DefaultKeybinds);
}

void ControllerDetector::RevertBindings() {
    DefaultBindings();
    if (PlayerFile::HasKey(SavedAs))
        ApplyBindingString(PlayerFile::GetString(SavedAs));
}

// Two actions on one key would both happen: who had the key gets the one that is free now.
void ControllerDetector::RebindKey(const std::string& name, int key) {
    const OwnKeys keys = KeysOf(Devices().Player(0));
    const int before = GetKeybind(name);
    for (std::size_t i = 0; before && i < keys.Parts().size(); ++i)
        if (const BoundPart bound = keys.Parts()[i]; bound.part == key && bound.name.Text() != name)
            Bind(keys, bound.name.Text(), before);
    Bind(keys, name, key);
}

void ControllerDetector::RefreshAllBindings() {
    for (const BoundPart& bound : KeysOf(Devices().Player(0)).Parts())
        Show(bound.name.Text(), bound.part);
}

int ControllerDetector::GetKeybind(const std::string& name) {
    for (const BoundPart& bound : KeysOf(Devices().Player(0)).Parts())
        if (bound.name.Text() == name)
            return bound.part;
    return 0;
}
