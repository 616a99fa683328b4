// Who is on the phone: texts and screens ask "Caller.FullName" without knowing who it is. His face follows
// what the player's answers do to him. Also the calls that are written as scripts: see string_script.h.
#pragma once
#include "game/core/data/context.h"
#include "game/story/droplet.h"
#include <array>

class BaseCharacter;

class PhoneCall : public BaseMonoContext {
public:
    static inline Ref<PhoneCall> inst;

    Provider maskedContext = ContextFree::Inst(); // who answers for all that this one does not
    std::string maskedEmotion = "[NEUTRAL]", maskedExpression = "Neutral"; // empty: his own
    float maskedHappiness = 0;                                             // as it was a frame ago
    Ref<Droplet> waterFall;                // a tree that is saved with the career
    std::array<std::string, 6> buttonText; // 1 to 4: the answers

    static void SetMaskedContext(Provider caller);

    // For the buttons of the calls that the game makes, and of those from a script.
    void Choose(int answer);
    void Press(int answer);

    // Calls from a script. "[" + prompt + "]" is what he says, "[" + prompt + "_OPT1]" to "..._OPT4]" are the
    // answers, "[" + prompt + "_OPT1_DONE]" is what he says to one, if anything. An answer that cannot be met
    // leaves the call as it is.
    static Routine GenericPrompt(Ref<BaseCharacter> caller, std::string prompt);
    static Routine PromptUpgrade();
    static Ref<Object> ResetBonusOfferDialog(); // the screen with two wishes, without a word on it

    std::string UID() const override { return "Caller"; }
    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    std::string ListProperties() override;

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;
    static void Describe(Type<PhoneCall>& type);

private:
    static Routine Prompt(Ref<BaseCharacter> caller, std::string prompt, const char* kind);
    static void PrepareAnswers(Object& dialog, std::string prompt);
};
