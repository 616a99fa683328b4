// Gives a car the values of other parts: of a team's own car, or of the one that learns its corners.
#pragma once

class Object;
class Vehicle;

// Brakes, tank, engine, chassis and wings, where `parts` has them. What a part holds of its car stays.
void Configure(Vehicle& car, Object& parts);
