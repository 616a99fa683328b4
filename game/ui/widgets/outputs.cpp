#include "game/ui/widgets/outputs.h"

template <class T> void FO_Base::PassOn(void (FO_Base::*action)(T), const std::remove_cvref_t<T>& what) {
    if (!chain || passing)
        return;
    struct Passing {
        bool& now;
        explicit Passing(bool& flag) : now(flag) { now = true; }
        ~Passing() { now = false; }
    } scope(passing);
    ((*chain).*action)(what);
}

void FO_Base::StringAction(const std::string& text) {
    Action();
    PassOn(&FO_Base::StringAction, text);
}

void FO_Base::IntAction(int number) {
    Action();
    PassOn(&FO_Base::IntAction, number);
}

void FO_Base::FloatAction(float number) {
    Action();
    PassOn(&FO_Base::FloatAction, number);
}

void FO_Base::ObjectAction(Ref<Object> object) {
    Action();
    PassOn(&FO_Base::ObjectAction, object);
}

void FO_Base::Describe(Type<FO_Base>& type) {
    type.field("chain", &FO_Base::chain);
    type.operation("Action", &FO_Base::Action).operation("StringAction", &FO_Base::StringAction);
    type.operation("IntAction", &FO_Base::IntAction).operation("FloatAction", &FO_Base::FloatAction);
    type.operation("ObjectAction", &FO_Base::ObjectAction);
}

void FO_Basic::Describe(Type<FO_Basic>& type) {
    type.base<FO_Base>().field("actions", &FO_Basic::actions);
}

void FO_String::StringAction(const std::string& text) {
    actions.Fire(text);
    PassOn(&FO_Base::StringAction, text);
}

void FO_String::Describe(Type<FO_String>& type) {
    type.base<FO_Base>().field("actions", &FO_String::actions);
}
