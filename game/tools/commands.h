// What the developers' console can do. A command gets the parts of its line: "twk:Bux:5" is twk, Bux, 5.
#pragma once
#include "engine/base/values.h"
#include <memory>
#include <string>
#include <vector>

class World;

class DebugCommand {
public:
    using Parts = std::vector<std::string>;
    explicit DebugCommand(std::string help = {}) : help(std::move(help)) {}
    DebugCommand(const DebugCommand&) = delete;
    virtual ~DebugCommand() = default;
    virtual void Execute(const Parts&) {}
    void Help();

protected:
    static void Say(const std::string& text); // in the console
    static World& InWorld();

private:
    std::string help;
};

class DebugCommands {
public:
    struct Entry {
        std::string word; // in small letters
        std::unique_ptr<DebugCommand> command;
    };
    DebugCommand* Find(std::string_view word) const; // null: unknown
    template <class Command> void Add(const char* word) {
        entries.push_back({word, std::make_unique<Command>()});
    }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    bool empty() const { return entries.empty(); }

private:
    std::vector<Entry> entries;
};

// A file each: about values, about the game, and about its steps.
void AddValueCommands(DebugCommands& commands);
void AddGameCommands(DebugCommands& commands);
void AddStepCommands(DebugCommands& commands);
