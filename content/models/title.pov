// The picture of the loading screen: a town seen from before its gate. The sky is left open.
#version 3.7;
#include "studio.inc"
#include "kit.inc"
#include "buildings.inc"
#include "land.inc"

camera { location <7.2, 4.6, -14.5> look_at <-1, 2.1, 0> angle 52 right 16 / 9 * x }
object { Land }

#macro Stand(Model, U, V) object { Model translate 0.07 * y Place(U, V) } #end
object { Model_stronghold_2 scale 1.9 translate 0.14 * y Place(-0.675, -0.675) }
Stand(Model_walls, Street, Front)
Stand(Model_university, 1.35, -1.35)
Stand(Model_barracks, 1.35, 0)
Stand(Model_stables, 1.35, 1.35)
Stand(Model_gold_plant, 0, 1.35)
Stand(Model_trading_post, -1.35, 1.35)
Stand(Model_watchtower, -2.7, 0)
Stand(Model_embassy, -2.7, -1.35)
Stand(Model_hero_hall, 0, -2.7)
Stand(Model_energy_plant, -2, 3.7)
