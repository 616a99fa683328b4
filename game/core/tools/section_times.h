// Where a frame's time goes, for developers: code adds the seconds that a section took, a display shows them.
// Costs nothing while nobody looks.
//
//     const SectionTimes::Span span(0);
#pragma once
#include <array>
#include <chrono>

struct SectionTimes {
    static inline std::array<double, 10> spent{}; // in this frame's physics steps; 0 is what drives the cars
    static inline int watchers = 0;

    static double Now() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }

    class Span {
    public:
        explicit Span(std::size_t section) : section(section), start(watchers > 0 ? Now() : 0) {}
        ~Span() {
            if (start > 0)
                spent[section] += Now() - start;
        }
        Span(const Span&) = delete;
        Span& operator=(const Span&) = delete;

    private:
        std::size_t section;
        double start;
    };
};
