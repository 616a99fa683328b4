#pragma once

class Types;
void AddCarTypes(Types& types);
