// All objects there are, and the order in which their components are called.
#pragma once
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/routine/routines.h"
#include "engine/scene/object.h"
#include "engine/scene/service.h"
#include <functional>
#include <set>
#include <unordered_map>

class World {
public:
    Clock clock;
    Random random;     // what the game's rules draw from
    Random dice;       // for what only pleases eye and ear
    bool over = false; // the game has ended: nobody wants another frame

    // What the program does in a frame; each may be left out. Rooms have services instead.
    std::function<void()> readDevices, draw;

    // The same seed and the same inputs give the same game.
    void Seed(std::uint64_t seed);
    // For rules that draw anew by the frame: frames since the scene began, plus the seed of this run.
    int FrameSeed() const { return static_cast<int>(static_cast<std::uint32_t>(clock.SceneFrame() + seed)); }

    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    Object& Scene() { return *scene; } // its children are replaced by the next scene
    Object& Kept() { return *kept; }   // its children stay
    // Counts up whenever an object or a component comes, goes, moves or is switched.
    std::uint64_t Version() const { return version; }
    const std::string& SceneName() const { return sceneName; }
    // The next frame begins with it: the old scene goes whole before `build` makes the new one.
    void ChangeScene(std::string name, std::function<void(Object& scene)> build);

    void Frame(double passed); // real seconds since the last one

    // What a room keeps for the whole world; made with `T(world)` when first asked for.
    template <class T> T& Use() {
        const std::size_t number = ServiceNumber<T>();
        if (number >= services.size() || !services[number])
            Keep(number, std::make_unique<T>(*this));
        return static_cast<T&>(*services[number]);
    }

    bool Named(Name name) const { // whether any object has this name, templates included
        return name.Number() < bearers.size() && bearers[name.Number()] > 0;
    }
    bool Tagged(Name tag) const { return tags.contains(tag); } // whether any ever had this tag

    // An equal subtree under another parent. Handles that point into the source point into the copy.
    // `prepare` sees the copy before anything in it is created: the place to set what its components want to
    // find.
    Object& Copy(Object& source, Object& parent, const std::function<void(Object& copy)>& prepare = {});
    // Calls into a component. What is thrown is logged with its name, ends this call, and nothing else.
    template <class Function> void Guard(Component& component, const char* what, Function&& function) {
        try {
            function();
        } catch (...) {
            Report(component, what, std::current_exception());
        }
    }
    // Calls an operation by name, guarded.
    void Invoke(Component& on, std::string_view operation, const Argument& with = {});

private:
    friend class Object;
    friend class Component;
    void Report(const Component& component, const char* what, std::exception_ptr error);
    void Gather(Object& object, std::vector<Component*>& components);
    void Settle(Object& top);
    void Settle(Component& component);
    void Create(Component& component);
    void Start();
    void Run(Phase phase, const char* what, void (Component::*call)());
    void Tidy();
    void Condemn(Component& component, std::vector<Component*>& dead);
    void Condemn(Object& object, std::vector<Component*>& dead);
    void Bury();
    template <class Owned> static void TakeDying(std::vector<std::unique_ptr<Owned>>& list);
    void EnterScene();
    void Keep(std::size_t number, std::unique_ptr<Service> service);
    void Serve(void (Service::*call)());
    int& Bearers(Name name);
    void Clone(const Object& source, Object& copy, std::unordered_map<const Thing*, Thing*>& twins);

    std::vector<std::unique_ptr<Service>> services; // by number; outlive all objects
    std::vector<Service*> serving;                  // in the order of their making
    Routines routines{clock};
    std::vector<Component*> lists[PhaseCount]; // by the order of their types, then by age
    bool untidy = false;                       // the lists hold newcomers or leavers
    std::vector<Ref<Component>> unstarted;
    std::vector<AnyRef> doomed;
    std::vector<int> bearers; // how many objects have a name: a search for nobody ends at once
    std::set<Name> tags;
    std::uint64_t made = 0, version = 1, seed = 0;
    std::string sceneName, nextName;
    std::function<void(Object&)> nextScene;
    std::unique_ptr<Object> scene, kept;
};
