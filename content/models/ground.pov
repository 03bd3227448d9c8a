// The city's ground, a little wider than the boundary of features/city/city.json: menus at its edge draw the view beyond it.
#version 3.7;
#include "studio.inc"
#include "kit.inc"
#include "land.inc"

View(24 / (1.05 * sqrt(2)) * Step, 0.5)
object { Land }
