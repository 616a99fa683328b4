// Writing down what players do, and doing it again.
#include "engine/input/input.h"
#include <utility>

void Input::Record(Recording& into) {
    into = {};
    recorded = &into;
    for (auto& player : players)
        for (InputPlayer::State& state : player->states)
            state.written = {};
}

void Input::RecordFrame() {
    const std::uint64_t frame = recorded->frames++;
    if (const double passed = world.clock.RealDelta(); frame == 0 || recorded->LengthOf(frame) != passed)
        recorded->lengths.push_back({frame, passed});
    for (auto& player : players)
        for (std::size_t i = 0; i < player->states.size(); ++i) {
            InputPlayer::State& state = player->states[i];
            const std::tuple now(state.value, state.held, state.byKey);
            if (std::exchange(state.written, now) == now && !state.pressed)
                continue;
            using enum Recording::Hold;
            recorded->changes.push_back({frame, player->id, actions[i].name, state.value,
                                         state.pressed ? Pressed
                                         : state.held  ? Held
                                                       : No,
                                         state.byKey});
        }
}

void Input::Play(Recording recording) {
    played = std::move(recording);
    playedFrames = next = 0;
    playing = true;
    for (auto& player : players)
        player->states.assign(actions.size(), {});
}

// Answers false when the recording is over: then devices count again.
bool Input::PlayFrame() {
    if (playedFrames >= played.frames)
        return playing = false;
    std::vector<const Recording::Change*> changes;
    for (; next < played.changes.size() && played.changes[next].frame <= playedFrames; ++next)
        changes.push_back(&played.changes[next]);
    ++playedFrames;
    for (auto& player : players)
        for (std::size_t i = 0; i < player->states.size(); ++i) {
            InputPlayer::State& state = player->states[i];
            bool held = state.held, fresh = false;
            for (const Recording::Change* change : changes)
                if (change->player == player->id && change->action == actions[i].name) {
                    state.value = change->value;
                    state.byKey = change->key;
                    held = change->hold != Recording::Hold::No;
                    fresh = change->hold == Recording::Hold::Pressed;
                }
            player->Settle(state, actions[i], held, fresh);
        }
    return true;
}
