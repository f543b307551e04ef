// Shares the screen among the objects of a scene.
#pragma once

#include "engine/object.h"

namespace mirewell {

// Gives the object and everything shown below it a box. `zoom` and `opacity` are what its parents pass on.
void layOut(Object& object, Box box, float zoom, float opacity);

}  // namespace mirewell
