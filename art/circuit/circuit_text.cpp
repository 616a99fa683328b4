// Circuit: reads its text.
#include "art/circuit/circuit.h"
#include <sstream>

namespace art {
void Circuit::Read(const std::string& text, bool alternative, bool mirrored) {
    std::istringstream in(text);
    for (std::string row, key, word; getline(in, row);) {
        std::istringstream w(row.substr(0, row.find('#')));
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
            complaints.push_back("'" + key + "' stands before the first point");
        else if (key == "left" || key == "right" || key == "both") {
            Side q = ReadSide(w);
            if (key != "right")
                bends.back().side[0] = q;
            if (key != "left")
                bends.back().side[1] = q;
        } else if (key == "start") {
            startBend = int(bends.size()) - 1;
            w >> startAfter;
        } else if (key == "pits")
            w >> word >> pitFrom >> pitTo >> boxes, pitSide = word == "left" ? -1 : 1;
        else { // a thing: KIND [left|right] METRES [LENGTH]
            Thing t{key};
            w >> word;
            if (word == "left" || word == "right") {
                t.side = word == "left" ? -1 : 1;
                w >> word;
            }
            t.s = float(atof(word.c_str()));
            w >> t.length;
            t.point = int(bends.size()) - 1;
            things.push_back(t);
        }
    }
}
void Circuit::ReadPoint(std::istringstream& w) {
    Bend q = bends.empty() ? Bend{} : bends.back(); // what is not said stays as before
    q.name.clear();
    w >> q.p.x >> q.p.y;
    for (std::string word; w >> word;)
        if (word == "height")
            w >> q.h;
        else if (word == "radius")
            w >> q.radius;
        else if (word == "width")
            w >> q.width;
        else if (word == "bank")
            w >> q.bank;
        else
            q.name += (q.name.empty() ? "" : " ") + word;
    bends.push_back(q);
}
Side Circuit::ReadSide(std::istringstream& w) {
    Side q{0, 0, 0, Barrier::none, false};
    for (std::string word; w >> word;)
        if (word == "asphalt")
            w >> q.asphalt;
        else if (word == "gravel")
            w >> q.gravel;
        else if (word == "grass")
            w >> q.grass;
        else if (word == "rail")
            q.barrier = Barrier::rail;
        else if (word == "tyres")
            q.barrier = Barrier::tyres;
        else if (word == "wall")
            q.barrier = Barrier::wall;
        else if (word == "fence")
            q.fence = true;
        else
            complaints.push_back("unknown side word '" + word + "'");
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
