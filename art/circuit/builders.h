// Who builds what of a circuit. The order matters: what is built early keeps its place.
#pragma once

namespace art {
struct Site;
struct Thing;

void PutMasts(Site& site); // first: all that follows is lit by them
void BuildRoad(Site& site);
void BuildBarriers(Site& site);
void BuildPits(Site& site);
void BuildStand(Site& site, const Thing& thing);
void PutBridge(Site& site, float s);
void PutScreen(Site& site, const Thing& thing);
void PutPosts(Site& site);    // gantry, marshals, boards
void BuildSights(Site& site); // what only this circuit has
void BuildTown(Site& site);
void BuildShore(Site& site); // a harbour, or the bank of a lake
void PutBunting(Site& site);
void BuildVillages(Site& site);
void PutOnlookers(Site& site);
void BuildAloft(Site& site);
void GrowTrees(Site& site);
void GrowGrass(Site& site);
void BuildHorizon(Site& site);
} // namespace art
