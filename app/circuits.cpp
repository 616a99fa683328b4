#include "app/circuits.h"
#include "app/options.h"
#include "art/circuit/circuit.h"
#include "engine/base/fault.h"
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

namespace {
// Long and short form, and both of the mirrored circuit.
void CheckCircuits(World&, const Types::Complain& complain) {
    for (const auto& entry : std::filesystem::directory_iterator(FindContent() / "tracks")) {
        const std::string text = (std::ostringstream() << std::ifstream(entry.path()).rdbuf()).str();
        std::set<std::string> faults; // most are in each of the four
        for (int form = 0; form < 4; ++form)
            try {
                const art::Circuit circuit(text, form % 2 == 1, form >= 2);
                faults.insert(circuit.complaints.begin(), circuit.complaints.end());
            } catch (const Fault& fault) {
                faults.insert(fault.what());
            }
        for (const std::string& fault : faults)
            complain("tracks/" + entry.path().filename().string() + ": " + fault);
    }
}
} // namespace

void AddCircuitChecks(Types& types) {
    types.check(CheckCircuits);
}
