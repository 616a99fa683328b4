/*
 * Registers the animation components and the checks of what authors wrote in them. Each check
 * answers the first thing that is wrong as text, or an empty text. A Machine is checked by itself,
 * for its names and calls; what clips move is looked up from the object that carries the Animator
 * or the Clips, since the paths start there.
 */
#include "engine/animation/types.h"
#include "engine/animation/animator.h"
#include "engine/animation/clips.h"
#include "engine/animation/motion.h"
#include "engine/base/text.h"
#include "engine/scene/content.h"

namespace {
// What a clip or a state names must exist, whatever object it will run on.
std::string Wrong(const Types& types, const Act& act) {
    // "Speaker.Play" asks the type Speaker for the operation Play. Whether an object has a Speaker
    // is not asked here.
    const std::size_t dot = std::min(act.call.find('.'), act.call.size());
    const TypeInfo* type = types.Find(act.call.substr(0, dot));
    return type && type->FindOperation(act.call.substr(std::min(dot + 1, act.call.size())))
               ? ""
               : "no operation " + Quoted(act.call);
}

std::string Wrong(const Types& types, const List<Act>& acts) {
    std::string wrong;
    for (std::size_t i = 0; i < acts.size() && wrong.empty(); ++i)
        wrong = Wrong(types, acts[i]);
    return wrong;
}

std::string Wrong(const Types& types, Machine& machine) {
    try {
        // Prepare also fills the machine in, which is why it is not const here.
        machine.Prepare();
    } catch (const Fault& fault) {
        return fault.what();
    }
    std::string wrong;
    for (const Animation& clip : machine.clip)
        wrong = wrong.empty() ? Wrong(types, clip.act) : wrong;
    for (const Machine::Layer& layer : machine.layer)
        for (const Machine::State& state : layer.state)
            for (const List<Act>* acts : {&state.enter, &state.leave})
                wrong = wrong.empty() ? Wrong(types, *acts) : wrong;
    return wrong;
}

// What the clips move must be there, below the object that has them.
std::string Wrong(Object& from, const List<Animation>& clips) {
    try {
        for (const Animation& clip : clips)
            for (const Move& move : clip.move)
                move.Keys(Moved(from, move.what));
    } catch (const Fault& fault) {
        return fault.what();
    }
    return "";
}

std::string Wrong(Animator& animator) {
    Object& from = animator.Owner();
    const Content& content = from.InWorld().Use<Content>();
    // Asked first, so that a missing file is named before its template is wanted.
    if (!animator.machine.empty() && !content.Has(animator.machine))
        return "no file " + Quoted(animator.machine);
    const Ref<Machine> machine = animator.machine.empty()
                                     ? from.Get<Machine>()
                                     : content.Reader().Template(animator.machine).Get<Machine>();
    // The clips come from the machine but are checked against the Animator's own object, as one
    // machine file may serve many.
    return machine ? Wrong(from, machine->clip) : "no Machine in " + Quoted(animator.machine);
}
} // namespace

void AddAnimationTypes(Types& types) {
    types.add<Animator, Machine, Clips, Motion>();
    // The check holds `types` by reference and must not outlive it.
    types.check<Machine>([&types](Machine& machine) { return Wrong(types, machine); });
    types.check<Animator>([](Animator& animator) { return Wrong(animator); });
    types.check<Clips>([](Clips& clips) { return Wrong(clips.Owner(), clips.clip); });
}
