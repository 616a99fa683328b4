// Commands about values: the clock, tweaks, boxes and who answers in them.
#include "engine/base/number.h"
#include "engine/base/text.h"
#include "engine/scene/world.h"
#include "game/core/data/tweaks.h"
#include "game/core/text/figures.h"
#include "game/tools/console.h"
#include "game/tweaks/twk.h"
#include <typeinfo>

using namespace MyExtensions;

// Commands keep no console of their own. Replies go to the one in DebugConsole::inst, which must
// be set for as long as a command runs.
void DebugCommand::Say(const std::string& text) {
    DebugConsole::inst->LogString(text);
}

// The world is that of the console's owner, so commands act on the world in which the console
// stands.
World& DebugCommand::InWorld() {
    return DebugConsole::inst->Owner().InWorld();
}

void DebugCommand::Help() {
    Say(help.empty() ? RTRed("No help available") : help);
}

// Compares the word exactly, case included, and gives null for an unknown one. The command stays
// owned by its entry, so callers must not delete it.
DebugCommand* DebugCommands::Find(std::string_view word) const {
    const auto found = std::ranges::find(entries, word, &Entry::word);
    return found == entries.end() ? nullptr : found->command.get();
}

namespace {
const std::string TooFew = RTGreen("Not enough parameters.");

// One part shows the scale, two set it, and more than two do nothing and give no answer.
struct DC_Timescale : DebugCommand {
    DC_Timescale()
        : DebugCommand(RTBlue("timescale - show how fast the game's time runs\n"
                              "timescale:2 - let it run twice as fast; 0 stops it")) {}
    void Execute(const Parts& parts) override {
        Clock& clock = InWorld().clock;
        // Text that is no number counts as 0, so timescale:fast stops the game's time just as
        // timescale:0 does.
        if (parts.size() == 2)
            clock.SetScale(ParseFloat(parts[1]).value_or(0));
        // The number is read back from the clock, so the answer shows the scale in force and not
        // the text that was typed.
        if (parts.size() <= 2)
            Say((parts.size() == 2 ? "Setting timescale: " : "Timescale: ") +
                NumberText(static_cast<float>(clock.Scale())));
    }
};

// Reads or writes one tweak by its name and answers with its type and value. Parts after the third
// are not looked at.
struct DC_Tweak : DebugCommand {
    DC_Tweak()
        : DebugCommand(RTBlue("\ntwk:Name - display current value of tweak 'Name'\n"
                              "twk:Name:Value - set tweak 'Name' to 'Value'\n"
                              "NB: If you set a tweak that does not currently exist, a string tweak will be "
                              "created by default.\n")) {}
    void Execute(const Parts& parts) override {
        if (parts.size() < 2)
            return Say(RTRed("Not enough parameters."));
        const std::string& name = parts[1];
        // The write comes before the search, so that a tweak which the write has just created is
        // found and reported too.
        if (parts.size() > 2)
            Tweaks::SetString(name, parts[2]);
        Tweak* tweak = TWK::Get().Find(name);
        if (!tweak)
            return Say(RTRed("There is no tweak " + name));
        const std::string kind = RTGreen(TypeText(typeid(*tweak)));
        // The value comes from the tweak itself after the write, so the answer shows what it now
        // holds, in its own notation.
        Say(parts.size() > 2 ? kind + RTGreen(" ") + name + RTGreen(" now set to ") + tweak->AsString()
                             : kind + " " + name + RTGreen(" is currently ") + tweak->AsString());
    }
};

// The number of parts and a dot in the name choose among four actions. cont:Engineer shows who is
// in the box, and cont:Engineer.FullName asks him for a property. With a third part, the first
// form puts another provider into the box and the second writes the property.
struct DC_Context : DebugCommand {
    DC_Context()
        : DebugCommand(RTBlue(
              "cont:Name - displays the current context provider for 'Name'\n"
              "cont:Name.Property - queries the current context provider for 'Name' for the value "
              "'Property'\n"
              "cont:Name:Provider - sets 'Provider' as the context provider for context 'Name'\n"
              "cont:Name.Property:Value - attempts to set a Property of the current context provider.\n"
              "Type 'listproviders' to get a list of all valid providers (this will include every team, "
              "driver, "
              "engineer etc).\n"
              "Type 'prop:Name' to see the list of properties you can get and set for a context or "
              "provider.")) {}
    void Execute(const Parts& parts) override {
        if (parts.size() < 2)
            return Say(TooFew);
        if (parts.size() > 3)
            return;
        const std::string& name = parts[1];
        const bool property = name.find('.') != name.npos;
        if (parts.size() == 2 && property)
            Say(RTGreen("Queried context ") + name + RTGreen(". Response: ") + ContextQuery(name).AsString());
        else if (parts.size() == 2)
            Say(RTGreen("Context ") + name + RTGreen(" is currently ") +
                ContextBox::Get(name).unboxed->UID());
        else if (property)
            Write(name, parts[2]);
        else
            Fill(name, parts[2]);
    }

private:
    // The answer says only that the value was sent, not that the property took it; a query for the
    // same name shows what it holds now.
    static void Write(const std::string& query, const std::string& value) {
        ContextQuery(query).Set(value);
        Say(RTGreen("Sent ") + value + RTGreen(" to ") + query);
    }
    // The uid must be in the registry. An unknown one is reported and leaves the box as it was.
    static void Fill(const std::string& name, const std::string& uid) {
        const Provider provider = BaseContext::Registered(uid);
        if (!provider)
            return Say(RTRed("Failed to find context provider ") + uid);
        Context::Box(name, provider);
        Say(RTGreen("Context ") + name + RTGreen(" now set to ") + uid);
    }
};

struct DC_Help : DebugCommand {
    DC_Help() : DebugCommand(RTBlue("\nSeriously?\n")) {}
    void Execute(const Parts& parts) override {
        const DebugCommands& all = DebugConsole::inst->commands;
        if (parts.size() > 1) {
            // A known command explains itself through its own Help; an unknown word gives null and
            // is reported in red.
            DebugCommand* command = all.Find(parts[1]);
            return command ? command->Help() : Say(RTRed("Unknown command ") + parts[1]);
        }
        Say(RTGreen("\nList of debug commands:"));
        for (const auto& [word, command] : all)
            Say(RTBlue(word));
        Say(RTGreen("Type ") + "help:command" + RTGreen(" for more details.\n"));
    }
};

// The uids printed here are those that cont takes as a provider and prop takes before the dot.
struct DC_ListProviders : DebugCommand {
    DC_ListProviders()
        : DebugCommand(
              RTBlue("Context providers are the things that supply responses when you query a context.\n"
                     "Think of a context as a slot, and the provider as what's occupying the slot.\n"
                     "For example, when you use 'Engineer.FullName', the context is 'Engineer' and the "
                     "context provider "
                     "for it is whichever\nengineer is currently employed by Velloran Racing.")) {}
    void Execute(const Parts&) override {
        for (const auto& [uid, provider] : BaseContext::registry)
            Say(RTGreen(uid));
    }
};

// Reads and writes properties of a provider found by its uid, where cont goes through a box. Only
// the listing also accepts the name of a context.
struct DC_Property : DebugCommand {
    DC_Property()
        : DebugCommand(RTBlue(
              "prop:ProviderName - list all the properties that can be read or written for a provider\n"
              "prop:ProviderName.Property - display the current value of a property\n"
              "prop:ProviderName.Property:Value - attempt to set a property of the provider")) {}
    void Execute(const Parts& parts) override {
        if (parts.size() < 2)
            return Say(TooFew);
        if (parts.size() > 3)
            return;
        const std::string& text = parts[1];
        // Without a dot, find gives npos, which min brings down to the length, so that dot ==
        // text.size() means that no property was named. Engineer.FullName has its dot at 8 of 17
        // characters; Engineer alone gives 8 of 8.
        const std::size_t dot = std::min(text.find('.'), text.size());
        const Provider provider = BaseContext::Registered(text.substr(0, dot));
        // Stands before the test for a missing provider, because List may still find the name
        // among the contexts.
        if (dot == text.size())
            return parts.size() == 2
                       ? List(text, provider)
                       : Say(RTRed("It is not possible to 'set' an entire context provider; they "
                                   "are what they are.") +
                             parts[2]);
        if (!provider)
            return Say(RTRed("Couldn't find that provider."));
        // Only the piece up to the next dot is used: from A.B.C the provider is A, the property is
        // B, and C is dropped. Without a second dot, substr gets npos as its count and takes all
        // the rest.
        const std::string rest = text.substr(dot + 1), property = rest.substr(0, rest.find('.'));
        if (parts.size() == 2)
            return Say(RTGreen("Queried provider ") + text + RTGreen(". Response: ") +
                       provider->Contextualise(property).Text());
        provider->ContextSet(property, parts[2]);
        Say(RTGreen("Sent ") + parts[2] + RTGreen(" to provider ") + text);
    }

private:
    // Takes the provider by value, so that it can put the occupant of the context of that name in
    // its place when the registry had none.
    static void List(const std::string& name, Provider provider) {
        if (!provider)
            provider = ContextBox::Get(name).unboxed;
        // The ContextFree object counts as nobody here, so a context that holds it gets the same
        // answer as an unknown name.
        if (!provider || provider.Object() == ContextFree::Inst().get())
            return Say(RTRed("Couldn't find that provider or context."));
        Say(RTBlue("Available properties (R)=Read Only:\n") + provider->ListProperties() + "\n");
    }
};

struct DC_Type : DebugCommand {
    DC_Type() : DebugCommand("type:ContextName - show the type of the currentl\n") {}
    void Execute(const Parts& parts) override {
        if (parts.size() < 2)
            return Say(TooFew);
        if (parts.size() > 2)
            return;
        // Looks only at what is in the box of that name, not in the registry. The pointer is
        // tested before typeid, since there is no object to name a type for when it is null.
        const Thing* object = ContextBox::Get(parts[1]).unboxed.Object();
        Say(RTGreen("Queried type ") + parts[1] + RTGreen(". Response: ") +
            (object ? TypeText(typeid(*object)) : "nobody"));
    }
};

struct DC_CLS : DebugCommand {
    DC_CLS() : DebugCommand(RTBlue("cls - clear the debug console output")) {}
    void Execute(const Parts&) override { DebugConsole::inst->Clear(); }
};

// Feeds the lines of a batch to the console one by one, as if each had been typed.
struct DC_Batch : DebugCommand {
    DC_Batch()
        : DebugCommand(RTBlue("batch - run all the commands in the console's FIRST batched commands entry.\n"
                              "batch:name - run all the commands in the named batch")) {}
    void Execute(const Parts& parts) override {
        DebugConsole& console = *DebugConsole::inst;
        // A batch with the batch command among its lines would otherwise start itself again
        // without end.
        if (running)
            return Say(RTRed("A batch cannot run batches"));
        if (console.batches.empty())
            return Say(RTRed("No command batches defined."));
        // Without a name the first batch is taken, which the test for an empty list above has made
        // sure of. With a name, the search may come to end(), which is tested next.
        const auto batch = parts.size() < 2 ? console.batches.begin()
                                            : std::ranges::find(console.batches, parts[1],
                                                                &DebugConsole::BatchedCommands::name);
        if (batch == console.batches.end())
            return Say(RTRed("Unable to find batch ") + parts[1]);
        Say(RTGreen("Executing batched commands..."));
        // Nothing resets this flag if an exception leaves the loop; then every later batch would
        // be refused. So the loop relies on OnCommand not throwing.
        running = true;
        // Runs over a copy, so that a command which changes the console's batches cannot pull the
        // list from under the loop.
        for (const std::string& line : List<std::string>(batch->commands))
            console.OnCommand(line); // which never throws
        running = false;
    }

private:
    bool running = false;
};
} // namespace

// These are the words that DebugCommands::Find compares with and that help lists. A new command
// needs its line here to be reached by a word.
void AddValueCommands(DebugCommands& commands) {
    commands.Add<DC_Timescale>("timescale");
    commands.Add<DC_Tweak>("twk");
    commands.Add<DC_Context>("cont");
    commands.Add<DC_Help>("help");
    commands.Add<DC_ListProviders>("listproviders");
    commands.Add<DC_Property>("prop");
    commands.Add<DC_Type>("type");
    commands.Add<DC_CLS>("cls");
    commands.Add<DC_Batch>("batch");
}
