// The chapters with even numbers: over the snowy pass and past the volcano to the old throne.
#include "expedition.inc"

#declare Snow = Mottled(<244, 248, 252>, <206, 222, 238>, 2.4);
#declare Clear = array[13] {
  <160, 200, 4>, <640, -190, 3.4>, <1000, 0, 2.2>, <1560, 220, 4.2>, <2180, 190, 2.6>, <2560, -230, 3.4>, <2960, -40, 2.4>,
  <3420, -200, 3.6>, <3980, 190, 4>, <4360, 150, 2.4>, <4640, -20, 2.2>, <5080, -200, 3>, <5600, 210, 5.2>
}
#declare Kinds = array[7] { Fir, Fir, Fir, object { Fir scale 1.3 }, DeadTree, Boulder, Boulder }
#declare Ridge = Massif(1.95, Slopes(Color(214, 226, 240), Color(128, 130, 144), Color(250, 252, 255), 1.05))

disc { 0, y, 120 texture { Snow } }
Way(Mottled(<196, 186, 180>, <168, 158, 158>, 0.4))
Plazas(Mottled(<196, 186, 180>, <168, 158, 158>, 0.4), DarkStone)
Wilderness(Kinds, Clear, 0.62, 31)

Landmark(Model_map_fortress_damaged, 160, 205, 1.6)
Landmark(Ridge, 640, -190, 1.7)
Landmark(Ruins(object { DeadTree scale 0.8 }), 1000, 0, 1.2)
Landmark(Ridge, 1560, 220, 2.1)
Landmark(Model_map_deadwood, 2180, 190, 1.5)
Landmark(Ridge, 2560, -230, 1.6)
Landmark(Model_map_ammo_mine, 2960, -40, 1.2)
Landmark(Ridge, 3420, -200, 1.8)
Landmark(Volcano(Color(214, 226, 240)), 3980, 190, 2.1)
Landmark(Model_camp, 4360, 150, 1.2)
Landmark(Model_map_material_mine, 4640, -20, 1.2)
Landmark(Model_map_rebel_camp, 5080, -200, 1.3)
Landmark(Model_map_throne, 5600, 215, 1.4)
