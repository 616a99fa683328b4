#include "game/online/chat_log.h"
#include "game/core/text/loc.h"

namespace {
std::string AsNews(const std::string& news) {
    return "<i><color=#6CB8FF>" + news + "</color></i>";
}
} // namespace

// Marks are made here and never sent: what comes from elsewhere is only words.
void ChatLog::Add(const std::string& sender, const std::string& words) {
    Push("<i>" + sender + ":</i><space=10>" + CleanTyped(words, LongestLine));
}

void ChatLog::Add(const std::string& news) {
    Push(AsNews(news));
}

void ChatLog::TakeBack(const std::string& news) {
    std::erase(lines, AsNews(news));
}

void ChatLog::Push(std::string line) {
    constexpr std::size_t Most = 30; // more than the window has room for
    lines.push_back(std::move(line));
    if (lines.size() > Most)
        lines.pop_front();
}

std::string ChatLog::Text() const {
    std::string all;
    for (const std::string& line : lines)
        all += line + "\n";
    return all;
}
