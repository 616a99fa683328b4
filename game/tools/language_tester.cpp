/*
 * Shows a translator the text that a typed key gives, with parameters and a variant put in. Each
 * frame loads the language files again if their names have changed, then builds one request from
 * key and parameters and sets the answer, or "UNDEFINED" if the lookup throws. A second component
 * offers itself under a typed name and answers queries from pairs of fields, so that texts have
 * somebody to speak of.
 */
#include "game/tools/language_tester.h"
#include "engine/base/number.h"
#include "engine/base/text.h"
#include "game/core/text/locale.h"

void LanguageTester::Describe(Type<LanguageTester>& type) {
    type.field("languageFile", &LanguageTester::languageFile).field("output", &LanguageTester::output);
    type.field("errorDisplay", &LanguageTester::errorDisplay).field("key", &LanguageTester::key);
    type.field("variables", &LanguageTester::variables).field("variant", &LanguageTester::variant);
}

void LanguageTester::Load() {
    languageFileCache = languageFile->text;
    // Recording is on only while the files load, so lookups made later from OnFrame add nothing to
    // the log.
    Locale::recordErrors = true;
    Locale::errors = "Error log for " + languageFileCache + "\n";
    List<std::string> files;
    for (const std::string_view file : Split(languageFileCache, ','))
        files.emplace_back(file);
    Locale::SpecifyFiles(files);
    Locale::recordErrors = false;
    errorDisplay->Set(Locale::errors);
}

std::string LanguageTester::WithForms(std::string text) {
    for (const char* gender : {"M", "F"}) {
        const std::string mark = std::string(gender) + ":[";
        for (std::size_t at = text.find(mark); at != text.npos; at = text.find(mark, at)) {
            const std::size_t end = text.find(']', at);
            if (end == text.npos)
                return text;
            // In "M:[LAP]" the mark is at 0 and the bracket closes at 6: five letters from 2 on
            // give "[LAP]", and all seven are replaced.
            const std::string form = Locale::GetGendered(text.substr(at + 2, end - at - 1), gender);
            text.replace(at, end + 1 - at, form);
            // Goes on behind the inserted form; a form that held the mark itself would otherwise
            // be replaced without end.
            at += form.size();
        }
    }
    return text;
}

void LanguageTester::OnFrame() {
    if (languageFile->text != languageFileCache)
        Load();
    std::string asked = key->text;
    if (asked.empty())
        return;
    // Parameters follow the key in braces, in the order of the list: "[LAP_OF]{3}{50}".
    for (const Ref<TextField>& variable : variables)
        asked += "{" + WithForms(variable->text) + "}";
    try {
        output->Set(Locale::GetAlt(asked, ParseInt(variant->text).value_or(0)));
    } catch (const std::exception&) { // half a key is no mistake while somebody types
        output->Set("UNDEFINED");
    }
}

// ---- somebody to talk about ----

void LanguageTesterSource::Describe(Type<LanguageTesterSource>& type) {
    type.field("id", &LanguageTesterSource::id).field("keys", &LanguageTesterSource::keys);
    type.field("values", &LanguageTesterSource::values);
}

void LanguageTesterSource::OnStarted() {
    constexpr std::pair<const char*, const char*> Sample[] = {{"FullName", "Robin"}, {"Gender", "M"}};
    for (std::size_t i = 0; i < std::min(std::size(Sample), keys.size()); ++i) {
        keys[i]->Set(Sample[i].first);
        values[i]->Set(Sample[i].second);
    }
}

void LanguageTesterSource::OnFrame() {
    if (!id->text.empty())
        Context::Box(id->text, this);
}

Value LanguageTesterSource::Contextualise(std::string_view query) {
    // The shorter list sets the limit, and the first of equal keys wins.
    for (std::size_t i = 0; i < std::min(keys.size(), values.size()); ++i)
        if (keys[i]->text == query)
            return values[i]->text;
    return "UNDEF";
}
