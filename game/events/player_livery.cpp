#include "game/events/player_livery.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/events/upgrade_tree.h"

std::vector<Word> Words(PlayerLiveryFeed::ShellPick) {
    using enum PlayerLiveryFeed::ShellPick;
    return {{"Installed", int(Installed)}, {"Preview", int(Preview)}, {"Context", int(Context)}};
}

void PlayerLiveryFeed::Describe(Type<PlayerLiveryFeed>& type) {
    type.base<Feed>().field("shellPick", &PlayerLiveryFeed::shellPick);
    type.field("shell", &PlayerLiveryFeed::shell).field("pattern", &PlayerLiveryFeed::pattern);
}

void PlayerLiveryFeed::Refresh() {
    const Ref<TierContext> league = CONT::Tier;
    if (!league || !UpgradeTree::inst)
        return;
    Colour a = league->CarColAColor(), b = league->CarColBColor();
    Provider sponsors = league;
    if (shellPick == ShellPick::Installed) {
        shell = league->installedBodyShell;
        pattern = league->installedBodyShellPattern;
    } else if (shellPick == ShellPick::Preview) {
        if (!Inert())
            shell = content->AsInt();
        pattern = league->installedBodyShellPattern;
    } else {
        const Value::Pair worn = content->Item("BodyShell").As<Value::Pair>();
        shell = worn.x;
        pattern = worn.y;
        a = content->Item("LiveryA").As<Colour>();
        b = content->Item("LiveryB").As<Colour>();
        sponsors = content->boxedContext ? content->boxedContext->unboxed : Provider();
    }
    if (shell == shownShell && pattern == shownPattern && a == first && b == second &&
        league->sponsorTally == sponsorTally)
        return;
    shownShell = shell;
    shownPattern = pattern;
    first = a;
    second = b;
    sponsorTally = league->sponsorTally;
    UpgradeTree::inst->ApplyBodyShell(Owner(), std::max(shell, 0), pattern, a, b, sponsors);
}
