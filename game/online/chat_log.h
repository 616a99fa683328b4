// What players in a room have written to each other, also while one of them raced.
#pragma once
#include <deque>
#include <string>

struct ChatLog {
    static constexpr const char* Call = "AddChatMessage";
    static constexpr std::size_t LongestLine = 120; // letters
    std::deque<std::string> lines;

    void Add(const std::string& sender, const std::string& words);
    void Add(const std::string& news);      // about the room
    void TakeBack(const std::string& news); // it is no longer so
    std::string Text() const;

private:
    void Push(std::string line);
};
