// The engine's mathematics in one include: vectors, rotations and shapes.
#pragma once

#include "engine/math/shapes.h"
#include "engine/math/vector.h"
