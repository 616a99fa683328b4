// Hand one event on to several, also along a chain: an entry of a list tells its screen, and that its panels.
#pragma once
#include "engine/scene/event.h"

class FO_Base : public Component {
public:
    Ref<FO_Base> chain; // hears the same afterwards

    virtual void Action() {}
    virtual void StringAction(const std::string& text);
    void IntAction(int number);
    void FloatAction(float number);
    void ObjectAction(Ref<Object> object);
    static void Describe(Type<FO_Base>& type);

protected:
    template <class T> void PassOn(void (FO_Base::*action)(T), const std::remove_cvref_t<T>& what);

private:
    bool passing = false; // a chain that leads back here ends here
};

// Does its calls whatever it is told.
class FO_Basic : public FO_Base {
public:
    Event actions;
    void Action() override { actions.Fire(); }
    static void Describe(Type<FO_Basic>& type);
};

// Does its calls with the text that it is told, and hears nothing but texts.
class FO_String : public FO_Base {
public:
    Event actions;
    void StringAction(const std::string& text) override;
    static void Describe(Type<FO_String>& type);
};
