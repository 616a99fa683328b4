// The workshop: a panel for each part that workers can develop, and the lines between them. A panel finds its
// part by the name of its object. Whatever is done to one of them, all draw themselves anew.
#pragma once
#include "engine/canvas/graphic.h"
#include "game/events/upgrade_node.h"

struct StatBarConfig {
    std::string displayName; // the child that shows it
    std::string statName;    // of the part: "EngineReliability"
    int maxValue = 15;       // of its bar
    static void Describe(Type<StatBarConfig>& type);
};

class UpgradeDisplay : public Component {
public:
    static inline std::uint64_t masterRefreshTally = 1; // counts up with whatever is done
    std::uint64_t refreshTally = 1;
    List<StatBarConfig> statBars;
    Ref<UpgradeNode> node;

    virtual void ConfigureContents();
    void ButtonUpgradePressed();
    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<UpgradeDisplay>& type);

protected:
    static std::string SignedValue(int value); // "+5", "-3", "-" for nothing
    void ShowStatMod(const std::string& child, const std::string& text, bool positive, bool wide);
    void Enable(std::string_view child, bool on);
    void SetImage(std::string_view child, const std::string& sprite);
    void ConfigureBar(const std::string& child, const std::string& stat, int maximum);
    void ShowButton();

private:
    void ShowTimer();
};

// The part that a car came with: bars tell how long it lasts with all that was developed for it.
class BaseComponentDisplay : public UpgradeDisplay {
public:
    void ConfigureContents() override;
    static void Describe(Type<BaseComponentDisplay>& type) { type.base<UpgradeDisplay>(); }
};

// A line from one panel to the next tells by its colour how far that way has been gone.
class ConnectorColour : public Component {
public:
    std::uint64_t refreshTally = 0;
    Ref<UpgradeDisplay> linkTo, linkFrom, sortWith; // the last two may be left out
    List<Ref<Image>> targets;                       // empty: all images below

    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<ConnectorColour>& type);
};
