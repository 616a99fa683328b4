// Who develops parts of the car: each step of research keeps as many busy as it says.
#pragma once

namespace Workers {
int Free(); // a career that has none yet gets three
} // namespace Workers
