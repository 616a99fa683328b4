// On a car for show: it wears what the career's car wears, and follows every change. A preview shows another
// body shell in the same paint, that of a query or the one it was told; a context brings all of it, such as
// the car of a saved game.
#pragma once
#include "engine/base/values.h"
#include "game/ui/feed.h"

class TierContext;

class PlayerLiveryFeed : public Feed {
public:
    enum class ShellPick { Installed, Preview, Context };

    ShellPick shellPick = ShellPick::Installed;
    int shell = -1, pattern = -1; // shown now; of a preview: the shell to be shown

    static void Describe(Type<PlayerLiveryFeed>& type);

protected:
    void Refresh() override;

private:
    Colour first{0, 0, 0, 1}, second{0, 0, 0, 1};
    int sponsorTally = -1, shownShell = -1, shownPattern = -1;
};
std::vector<Word> Words(PlayerLiveryFeed::ShellPick);
