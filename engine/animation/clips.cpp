/*
 * Plays the clips of one object side by side. A frame advances the clips that are on and makes the
 * calls they pass; Show then starts from the values of before and lays the clips over them, layer
 * by layer. `runs` and `numbers` go by the index in `clip`, `shares` and `means` by the numbers
 * from Moves, which OnEnabled sets up.
 */
#include "engine/animation/clips.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/world.h"
#include <algorithm>
#include <cmath>
#include <utility>

void Clips::Describe(Type<Clips>& type) {
    type.order(1000);
    type.field("clip", &Clips::clip).field("start", &Clips::start).field("real", &Clips::real);
    type.operation("Play", &Clips::Play)
        .operation("Stop", &Clips::Stop)
        .operation("StopAll", &Clips::StopAll);
}

Clips::Run& Clips::Of(std::string_view name) {
    runs.resize(clip.size());
    const auto found = std::ranges::find(clip, name, &Animation::name);
    if (found == clip.end())
        throw Fault("no clip " + Quoted(name));
    return runs[static_cast<std::size_t>(found - clip.begin())];
}

void Clips::Play(std::string name) {
    Run& run = Of(name);
    run.on = true;
    run.time = 0;
}

void Clips::Stop(std::string name) {
    Of(name).on = false;
}

void Clips::StopAll() {
    for (Run& run : runs)
        run.on = false;
}

bool Clips::Playing(std::string_view name) {
    const Run& run = Of(name);
    // Of answers a reference into `runs`, so its distance from the start is the index of the clip.
    const Animation& of = clip[static_cast<std::size_t>(&run - runs.data())];
    return run.on && (of.loop || run.time < of.Length());
}

void Clips::OnEnabled() {
    runs.resize(clip.size());
    if (!start.empty())
        Play(start);
    // Looks everything up again only when some of it is gone or the number of clips has changed.
    // Restore needs the old values, so it comes before Clear.
    if (moves.Lost() || numbers.size() != clip.size()) {
        moves.Restore();
        moves.Clear();
        numbers.assign(clip.size(), {});
        for (std::size_t i = 0; i < clip.size(); ++i)
            for (const Move& move : clip[i].move) {
                int number = moves.Add(Owner(), move.what);
                try {
                    if (number >= 0)
                        move.Keys(moves[static_cast<std::size_t>(number)]);
                } catch (const Fault& fault) {
                    Log(Level::Error, Owner().Path() + ", Clips: " + fault.what());
                    number = -1;
                }
                // A move that failed keeps its place as -1, since Show pairs numbers[i][m] with
                // move[m].
                numbers[i].push_back(number);
            }
        shares.assign(moves.Count(), 0);
        means.resize(moves.Count());
    }
    Show();
}

void Clips::OnDisabled() {
    if (Owner().Active())
        return;
    StopAll();
    moves.Restore();
}

void Clips::OnFrame() {
    const Clock& clock = Owner().InWorld().clock;
    const auto seconds = static_cast<float>(real ? clock.RealDelta() : clock.Delta());
    for (std::size_t i = 0; i < runs.size(); ++i) {
        Run& run = runs[i];
        if (!run.on || run.speed == 0)
            continue;
        const float length = clip[i].Length(), before = run.time;
        run.time += seconds * run.speed;
        const float now = run.time;
        // The second fmod brings times below 0 back in: with length 2, -0.5 becomes 1.5.
        if (clip[i].loop && length > 0)
            run.time = std::fmod(std::fmod(run.time, length) + length, length);
        else
            run.time = std::clamp(run.time, 0.f, length);
        // EachAct leaves out its first moment, so a clip that sets off from 0 passes -1 to catch a
        // call at 0.
        clip[i].EachAct(before == 0 && now > 0 ? -1 : before, now, [&](const Act& act) {
            act.Do(Owner());
            return Running();
        });
        // A call may have switched this off, and Show would write over what OnDisabled put back.
        if (!Running())
            return;
    }
    Show();
}

// All clips of a layer together make their mean, which lies over the layers below as far as their weights go.
void Clips::Lay() {
    // Weights 0.25 and 0.5 cover what lies below by 0.75. The exchange empties the share for the
    // next layer.
    for (std::size_t i = 0; i < shares.size(); ++i)
        if (const float share = std::exchange(shares[i], 0.f); share > 0)
            moves.Mix(i, means[i], std::min(share, 1.f));
}

void Clips::Show() {
    moves.Begin();
    order.resize(clip.size());
    for (std::size_t i = 0; i < order.size(); ++i)
        order[i] = i;
    std::ranges::sort(order, {}, [&](std::size_t i) { return std::pair(runs[i].layer, i); });
    int layer = 0;
    for (const std::size_t i : order) {
        const Run& run = runs[i];
        if (!run.on || run.weight <= 0)
            continue;
        if (std::exchange(layer, run.layer) != run.layer)
            Lay();
        for (std::size_t m = 0; m < numbers[i].size(); ++m) {
            if (numbers[i][m] < 0)
                continue;
            const auto what = static_cast<std::size_t>(numbers[i][m]);
            const Move& move = clip[i].move[m];
            if (!moves[what].Mixes()) {
                moves.Say(what, &move.Keys(moves[what])[move.KeyAt(run.time)].text);
                continue;
            }
            // A running mean: weights 1 and 3 mix in with 1/1 and 3/4. The first share is exactly
            // 1, which replaces what the last layer left in `means`.
            shares[what] += run.weight;
            moves[what].Mix(means[what], move.At(run.time, moves[what]), run.weight / shares[what]);
        }
    }
    Lay();
    moves.Write();
}
