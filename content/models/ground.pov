// The city's ground, as wide as the boundary of features/city/city.json.
#version 3.7;
#include "studio.inc"
#include "kit.inc"
#include "land.inc"

View(22 / (1.05 * sqrt(2)) * Step, 0.5)
object { Land }
