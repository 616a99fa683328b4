#include "engine/scene/world.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include <algorithm>
#include <utility>

namespace {
void Report(const std::string& where, std::exception_ptr error) {
    std::string text = "something that is no exception";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& fault) {
        text = fault.what();
    } catch (...) {
    }
    Log(Level::Error, where + ": " + text);
}

// For what no component is to blame for. The frame goes on all the same.
template <class Function> void Try(const std::string& what, Function&& function) {
    try {
        function();
    } catch (...) {
        Report(what, std::current_exception());
    }
}
} // namespace

World::World() : scene(std::make_unique<Object>(*this)), kept(std::make_unique<Object>(*this)) {
    scene->active = kept->active = true;
    routines.failed = [this](Thing& owner, std::exception_ptr error) {
        Report(static_cast<Component&>(owner), "routine", error);
    };
}

World::~World() {
    for (Object* top : {scene.get(), kept.get()})
        for (auto& child : top->children)
            child->Destroy();
    Bury();
}

void World::Seed(std::uint64_t value) {
    seed = value;
    random.Seed(value);
    dice.Seed(~value);
}

// A frame, in order. All of the game leans on it; nothing else decides who is called before whom.
void World::Frame(double passed) {
    EnterScene();
    const int steps = clock.BeginFrame(passed);
    Serve(&Service::ReadDevices);
    if (readDevices)
        Try("devices", readDevices);
    for (int i = 0; i < steps; ++i) {
        clock.BeginStep();
        Run(StepPhase, "step", &Component::OnStep);
        Serve(&Service::Simulate);
        routines.Resume(Moment::Step);
    }
    clock.EndSteps();
    Run(FramePhase, "frame", &Component::OnFrame);
    routines.Resume(Moment::Frame);
    Serve(&Service::BeginPicture);
    Run(LatePhase, "late", &Component::OnLate);
    Bury();
    Serve(&Service::Present);
    if (draw)
        Try("the picture", draw);
    Serve(&Service::EndPicture);
    routines.Resume(Moment::EndOfFrame);
}

void World::ChangeScene(std::string name, std::function<void(Object&)> build) {
    nextName = std::move(name);
    nextScene = std::move(build);
}

void World::EnterScene() {
    if (!nextScene)
        return;
    constexpr int Rounds = 8; // last calls may add objects, which then go too
    for (int i = 0; i < Rounds && !scene->children.empty(); ++i) {
        for (auto& child : scene->children)
            child->Destroy();
        Bury();
    }
    clock.BeginScene();
    sceneName = std::move(nextName);
    Try("the scene " + sceneName, [&] { std::exchange(nextScene, nullptr)(*scene); });
}

// ---- services ----

std::size_t NextServiceNumber() {
    static std::size_t next = 0;
    return next++;
}

void World::Keep(std::size_t number, std::unique_ptr<Service> service) {
    if (number >= services.size())
        services.resize(number + 1);
    serving.push_back(service.get());
    services[number] = std::move(service);
}

// By index: a service may call for another that is not there yet.
void World::Serve(void (Service::*call)()) {
    for (std::size_t i = 0; i < serving.size(); ++i)
        try {
            (serving[i]->*call)();
        } catch (...) { // only now it needs a name: making one takes longer than most of these calls
            ::Report(TypeText(typeid(*serving[i])), std::current_exception());
        }
}

// ---- searches and calls ----

int& World::Bearers(Name name) {
    if (bearers.size() <= name.Number())
        bearers.resize(name.Number() + 1);
    return bearers[name.Number()];
}

void World::Report(const Component& component, const char* what, std::exception_ptr error) {
    ::Report(component.Owner().Path() + ", " + std::string(component.Info().name) + ", " + what, error);
}

void World::Invoke(Component& on, std::string_view name, const Argument& with) {
    Guard(on, "call", [&] {
        const Operation* operation = on.Info().FindOperation(name);
        if (!operation)
            throw Fault("no operation " + std::string(name));
        operation->call(*operation, on, with);
    });
}

// ---- the life of a component ----

void World::Gather(Object& object, std::vector<Component*>& components) {
    ++version;
    object.active = object.on && !object.asleep && !object.dying && object.parent && object.parent->active;
    for (auto& component : object.components)
        components.push_back(component.get());
    for (auto& child : object.children)
        Gather(*child, components);
}

// Brings calls in line with the switches after a change at or above `top`.
// All of a subtree is created before any of it is enabled: enabling may rely on every neighbour.
// Each call may switch, add and move, so the switches are read again before every call.
void World::Settle(Object& top) {
    std::vector<Component*> affected;
    Gather(top, affected);
    for (Component* component : affected)
        Create(*component);
    for (Component* component : affected) {
        Settle(*component);
        if (!component->owner->active)
            component->StopRoutines();
    }
}

void World::Create(Component& component) {
    if (component.created || component.dying || !component.owner->active)
        return;
    component.created = true;
    Guard(component, "created", [&] { component.OnCreated(); });
}

void World::Settle(Component& component) {
    const bool run = component.on && component.created && !component.dying && component.owner->active;
    if (run == component.running)
        return;
    component.running = run;
    untidy = true;
    ++version;
    if (!run) {
        Guard(component, "disabled", [&] { component.OnDisabled(); });
        return;
    }
    if (!component.started)
        unstarted.push_back(component);
    for (int phase = 0; phase < PhaseCount && !component.listed; ++phase)
        if (component.type->takes[phase])
            lists[phase].push_back(&component);
    component.listed = true;
    Guard(component, "enabled", [&] { component.OnEnabled(); });
}

// Who is started may enable others; they are started in the same go.
void World::Start() {
    for (std::size_t i = 0; i < unstarted.size(); ++i) {
        Component* component = unstarted[i].Get();
        if (!component || !component->running || component->started)
            continue;
        component->started = true;
        Guard(*component, "started", [&] { component->OnStarted(); });
    }
    unstarted.clear();
}

void World::Tidy() {
    if (!untidy)
        return;
    untidy = false;
    auto place = [](const Component* component) { return std::pair(component->type->order, component->age); };
    for (auto& list : lists) {
        std::erase_if(list, [](Component* component) { return !(component->listed = component->running); });
        if (!std::ranges::is_sorted(list, {}, place))
            std::ranges::sort(list, {}, place);
    }
}

// Who begins to run during a phase joins with the next one.
void World::Run(Phase phase, const char* what, void (Component::*call)()) {
    Start();
    Tidy();
    auto& list = lists[phase];
    for (std::size_t i = 0, count = list.size(); i < count; ++i)
        if (Component& component = *list[i]; component.running)
            Guard(component, what, [&] { (component.*call)(); });
}

// From here on nothing brings it to life again, whatever the last calls do.
void World::Condemn(Component& component, std::vector<Component*>& dead) {
    if (!std::exchange(component.dying, true))
        dead.push_back(&component);
}

void World::Condemn(Object& object, std::vector<Component*>& dead) {
    object.dying = true;
    object.active = false;
    for (auto& component : object.components)
        Condemn(*component, dead);
    for (auto& child : object.children)
        Condemn(*child, dead);
}

// All that is dying among the children or components of one object, in one go. They leave the list before
// they are freed: whatever their destructors do, they find it whole.
template <class Owned> void World::TakeDying(std::vector<std::unique_ptr<Owned>>& list) {
    const auto first =
        std::stable_partition(list.begin(), list.end(), [](auto& each) { return !each->dying; });
    const std::vector<std::unique_ptr<Owned>> dead(std::make_move_iterator(first),
                                                   std::make_move_iterator(list.end()));
    list.erase(first, list.end());
}

// First everybody stops, then everybody says goodbye, then the handles go out.
void World::Bury() {
    while (!doomed.empty()) {
        const std::vector<AnyRef> batch = std::exchange(doomed, {});
        std::vector<Component*> dead;
        for (const AnyRef& ref : batch)
            if (auto* object = dynamic_cast<Object*>(ref.Target()))
                Condemn(*object, dead);
            else if (auto* component = dynamic_cast<Component*>(ref.Target()))
                Condemn(*component, dead);
        for (Component* component : dead)
            Settle(*component);
        for (Component* component : dead)
            if (component->created)
                Guard(*component, "destroyed", [&] { component->OnDestroyed(); });
        for (Component* component : dead)
            component->StopRoutines();
        Tidy();
        ++version;
        for (const AnyRef& ref : batch)
            if (auto* component = dynamic_cast<Component*>(ref.Target()))
                TakeDying(component->owner->components);
            else if (auto* object = dynamic_cast<Object*>(ref.Target()))
                TakeDying(object->parent->children);
    }
}
