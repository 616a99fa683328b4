// The values that a career keeps, each under a tag of its owner's choice. They reach the disk with the
// career's next save.
#pragma once
#include "engine/base/fault.h"
#include "game/core/data/player_file.h"
#include "game/core/data/records.h"

class CareerValues {
public:
    static inline std::string id = "Career1"; // stands before each tag: the slot that is played
    static inline bool blank = false;         // a new career: every value is missing

    static void SaveString(std::string_view tag, std::string_view value);
    static void SaveInt(std::string_view tag, int value);
    static void SaveFloat(std::string_view tag, float value);
    static std::string LoadString(std::string_view tag, std::string_view otherwise = {});
    static int LoadInt(std::string_view tag, int otherwise = 0);
    static float LoadFloat(std::string_view tag, float otherwise = 0);

    // Tweaks under their own names.
    static void SaveStringTweak(std::string_view name);
    static void SaveIntTweak(std::string_view name);
    static void SaveFloatTweak(std::string_view name);
    static void LoadStringTweak(std::string_view name, std::string_view otherwise);
    static void LoadIntTweak(std::string_view name, int otherwise);
    static void LoadFloatTweak(std::string_view name, float otherwise);

    // Several values under one tag: SaveObjects("T3A", points, wins), LoadObjects("T3A", points, wins).
    template <class... T> static void SaveObjects(std::string_view tag, const T&... values) {
        std::string record;
        ((record += FieldText(values) + "|"), ...);
        record.pop_back();
        SaveString(tag, record);
    }
    template <class T> static void SaveObject(std::string_view tag, const T& value) {
        SaveObjects(tag, value);
    }
    // What is missing or cannot be read stays as it is.
    template <class... T> static void LoadObjects(std::string_view tag, T&... values) {
        const std::string record = LoadString(tag);
        if (record.empty())
            return;
        const std::vector<std::string_view> fields = Fields(record);
        std::size_t next = 0;
        bool whole = true;
        ((whole &= next >= fields.size() || Read(fields[next], values), ++next), ...);
        if (!whole)
            KeepDamaged(tag, record);
    }

    static void SaveIntArray(std::string_view tag, const List<int>& values);
    static List<int> LoadIntArray(std::string_view tag, const List<int>& otherwise = {});
    static void SaveFloatArray(std::string_view tag, const List<float>& values);
    static List<float> LoadFloatArray(std::string_view tag,
                                      const List<float>& otherwise = {}); // two at least

    static void KeepDamaged(std::string_view tag, std::string_view value);

private:
    template <class T> static bool Read(std::string_view field, T& value) {
        const std::optional<T> read = MyExtensions::CultureSafeParse<T>(Unpacked(field));
        if (read)
            value = *read;
        return read.has_value();
    }
};
