// Circuit: reads its text.
#include "art/circuit/circuit.h"
#include <sstream>

namespace art {
void Circuit::Complain(const std::string& what) {
    complaints.push_back("line " + std::to_string(row) + ": " + what);
}
void Circuit::ReadNumber(std::istringstream& w, float& value) {
    if (!(w >> value))
        Complain("a number is missing");
}
void Circuit::Read(const std::string& text, bool alternative, bool mirrored) {
    std::istringstream in(text);
    for (std::string line, key, word; getline(in, line);) {
        ++row;
        std::istringstream w(line.substr(0, line.find('#')));
        if (!(w >> key))
            continue;
        if (key == "alt" || key == "full") { // rows of one of the two ways round only
            if ((key == "alt") != alternative || !(w >> key))
                continue;
        }
        if (key == "mirror" &&
            (!mirrored || !(w >> key))) // what only the mirrored circuit has: it is a place of its own
            continue;
        if (key == "name")
            getline(w >> std::ws, name);
        else if (key == "theme")
            w >> theme;
        else if (key == "point")
            ReadPoint(w);
        else if (bends.empty())
            Complain("'" + key + "' stands before the first point");
        else if (key == "left" || key == "right" || key == "both") {
            Side q = ReadSide(w);
            if (key != "right")
                bends.back().side[0] = q;
            if (key != "left")
                bends.back().side[1] = q;
        } else if (key == "start") {
            startBend = int(bends.size()) - 1;
            ReadNumber(w, startAfter);
        } else if (key == "pits") {
            if (!(w >> word >> pitFrom >> pitTo >> boxes))
                Complain("pits need a side, two distances and a number of boxes");
            pitSide = word == "left" ? -1 : 1;
        } else
            ReadThing(key, w);
    }
}
// KIND [left|right] METRES [LENGTH]
void Circuit::ReadThing(const std::string& kind, std::istringstream& w) {
    if (kind != "stand" && kind != "bridge" && kind != "screen" && kind != "shore")
        return Complain("unknown thing '" + kind + "'");
    Thing t{kind};
    const auto place = w.tellg();
    if (std::string side; w >> side && (side == "left" || side == "right"))
        t.side = side == "left" ? -1 : 1;
    else
        w.clear(), w.seekg(place);
    ReadNumber(w, t.s);
    if (!(w >> std::ws).eof())
        ReadNumber(w, t.length);
    t.point = int(bends.size()) - 1;
    things.push_back(t);
}
void Circuit::ReadPoint(std::istringstream& w) {
    Bend q = bends.empty() ? Bend{} : bends.back(); // what is not said stays as before
    q.name.clear();
    q.row = row;
    ReadNumber(w, q.p.x);
    ReadNumber(w, q.p.y);
    for (std::string word; w >> word;)
        if (word == "height")
            ReadNumber(w, q.h);
        else if (word == "radius")
            ReadNumber(w, q.radius);
        else if (word == "width")
            ReadNumber(w, q.width);
        else if (word == "bank")
            ReadNumber(w, q.bank);
        else if (std::isdigit(static_cast<unsigned char>(word.front())))
            Complain("nobody knows what " + word + " is for");
        else
            q.name += (q.name.empty() ? "" : " ") + word;
    bends.push_back(q);
}
Side Circuit::ReadSide(std::istringstream& w) {
    Side q{0, 0, 0, Barrier::none, false};
    for (std::string word; w >> word;)
        if (word == "asphalt")
            ReadNumber(w, q.asphalt);
        else if (word == "gravel")
            ReadNumber(w, q.gravel);
        else if (word == "grass")
            ReadNumber(w, q.grass);
        else if (word == "rail")
            q.barrier = Barrier::rail;
        else if (word == "tyres")
            q.barrier = Barrier::tyres;
        else if (word == "wall")
            q.barrier = Barrier::wall;
        else if (word == "fence")
            q.fence = true;
        else
            Complain("unknown side word '" + word + "'");
    return q;
}

void Circuit::Mirror() {
    for (Bend& bend : bends) {
        bend.p.x = -bend.p.x;
        std::swap(bend.side[0], bend.side[1]);
    }
    for (Thing& thing : things)
        thing.side = -thing.side;
    pitSide = -pitSide;
}
} // namespace art
