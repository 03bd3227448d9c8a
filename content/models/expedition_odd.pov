// The chapters with odd numbers: from the town's gates through farmland and woods to the rebels' fortress.
#include "expedition.inc"

#declare Clear = array[14] {
  <120, 190, 5.2>, <760, -210, 3.6>, <1180, -60, 2.2>, <1560, 230, 3>, <1900, 130, 2.4>, <2260, 90, 3.4>, <2700, -240, 3>,
  <3020, -60, 2.4>, <3420, -190, 3.2>, <3900, 200, 3.4>, <4330, 160, 2.6>, <4620, -20, 2.4>, <5060, -190, 3>, <5600, 210, 4.6>
}
#declare Kinds = array[9] { Tree, Tree, Tree, Fir, Fir, Fir, Bush, Boulder, object { Fir scale 1.3 } }

disc { 0, y, 120 Mottled(<142, 194, 80>, <104, 166, 62>, 3) }
Way(Earth)
Plazas(Earth, Paving)
Wilderness(Kinds, Clear, 0.66, 12)

Landmark(Model_stronghold_2, 120, 200, 2.1)
Landmark(Model_watchtower, 300, 110, 1.1)
Landmark(Model_energy_plant, 640, -210, 1.3)
Landmark(Model_material_plant, 860, -240, 1.2)
Landmark(Model_stables, 1190, -60, 1.1)
Landmark(Model_map_village, 1560, 235, 1.3)
Landmark(Model_map_gold_mine, 1900, 120, 1.2)
Landmark(Model_map_pond, 2270, 90, 1.5)
Landmark(Model_map_hill, 2700, -235, 1.4)
Landmark(Model_ruins, 3030, -50, 1.3)
Landmark(Model_map_oaks, 3420, -190, 1.5)
Landmark(Model_map_crag, 3900, 205, 1.5)
Landmark(Model_camp, 4330, 165, 1.2)
Landmark(Model_map_energy_mine, 4620, -10, 1.2)
Landmark(Model_map_rebel_camp, 5060, -190, 1.3)
Landmark(Model_map_fortress, 5600, 215, 1.9)
