// What players do, for the game: four of them, read by the name of an action.
//
//     const float wheel = PlayerInputWrapper::GetPlayer(0).GetAxis("Steer");
//
// A scene in which anybody reads them holds one such component.
#pragma once
#include "engine/input/input.h"
#include <array>

class PlayerInputWrapper : public Component {
public:
    class Player {
    public:
        bool blocked = false;         // reads nothing, yet can be shaken
        bool keyboardBlocked = false; // as it was told last
        const int id;                 // 0 is player 1

        explicit Player(int id) : id(id) {}
        virtual ~Player() = default;
        virtual bool GetButton(const Action& action) const = 0;
        virtual bool GetButtonDown(const Action& action) const = 0; // once for each press
        virtual bool GetLongPressDown(const Action& action) const = 0;
        virtual float GetAxis(const Action& action) const = 0; // -1 to 1
        virtual bool ByKey(const Action& action) const = 0;    // the axis: keys moved it last
        virtual void SetVibration(int motor, float level, float seconds) = 0;
        virtual void StopVibration() = 0;
        virtual void Block(bool block) = 0;
        virtual void BlockKeyboard(bool block) = 0;
        virtual void Refresh(Input& /*input*/) {}
    };

    class MappedPlayer; // the only kind there is

    static Player& GetPlayer(int id) { return *Players().at(static_cast<std::size_t>(id)); }
    static const std::array<std::unique_ptr<Player>, 4>& Players(); // they outlive every scene

    static void Describe(Type<PlayerInputWrapper>& type);
    void OnFrame() override;
};

// Reads the actions of the same player of the input layer.
class PlayerInputWrapper::MappedPlayer : public Player {
public:
    using Player::Player;
    bool GetButton(const Action& action) const override { return Reads() && player->Held(action); }
    bool GetButtonDown(const Action& action) const override { return Reads() && player->Pressed(action); }
    bool GetLongPressDown(const Action& action) const override {
        return Reads() && player->LongPressed(action);
    }
    float GetAxis(const Action& action) const override { return Reads() ? player->Axis(action) : 0; }
    bool ByKey(const Action& action) const override { return Reads() && player->ByKey(action); }
    void SetVibration(int motor, float level, float seconds) override;
    void StopVibration() override;
    void Block(bool block) override;
    void BlockKeyboard(bool block) override;
    void Refresh(Input& input) override;

private:
    bool Reads() const { return !blocked && player; }
    void SelectMaps(bool on);

    Ref<InputPlayer> player; // none until the first refresh
};
