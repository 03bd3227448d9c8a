"""Makes the banners below what stands on the kingdom map, and the list that gives each tile type its own."""
from layout import TILE
from parts import FOLDER, VIEW, Signs
from templates import component, node

signs = Signs(0.065)


def banner(name, kind, tiles, children, **fields):
    """It hangs at the front corner of the tiles."""
    corner = TILE * tiles * 0.1
    return node(name, component(kind, **fields),
                children=[node("sign", position=[corner, 0, corner], rotation=VIEW, children=children)])


def level(x, color):
    return [signs.image("level_plate", "icons/sp_map_level_plate", (x, 0), 44, 2, color),
            signs.text("p_level", (x, 0), 23)]


def title(number, color):
    icon = signs.image(f"p_icon_tilte_{number}", None, (0, 0), 44, 2,
                       components=[component("BoxCollider", size=[3.5, 3.5, 1]),
                                   component("InteractiveTrigger")])
    return node(f"p_throne_title_{number}",
                children=[signs.image("back", "icons/sp_map_level_plate", (0, 0), 58, 1, color), icon])


def alliance_symbol(at, size):
    return node("p_alliance_symbol", component("PVPAllianceSymbol", imageFlag="p_alliance_banner_background",
                                               imagePattern="p_alliance_banner_foreground"),
                position=signs.at(*at), children=[signs.image("p_alliance_banner_background", None, (0, 0),
                                                              size),
                                                  signs.image("p_alliance_banner_foreground", None, (0, 0),
                                                              size, 2)])


def city(name, tiles):
    # The code puts the symbol 1.5 units left of its parent, or 4.5 when the scouts' tag is there.
    symbol = alliance_symbol((0, 0), 48)
    left = node("left_end", position=signs.at(-136, 0),
                children=[signs.image("p_scouted_tag", "icons/sp_icon_map_lens", (-23, 0), 40), symbol])
    # Beside the city, whose own taps it would take.
    titles = node("p_throne_title", position=signs.at(188, 0), active=False,
                  children=[title(1, "#FFD867"), title(2, "#8A7F9A")])
    return banner(name, "PVPCityBanner", tiles,
                  [signs.plate((0, 0), (268, 38)), signs.text("p_user_name", (-10, 0), 25, on_plate=True),
                   *level(134, "#5FB0F0"), left, titles],
                  userName="p_user_name", level="p_level", symbol="p_alliance_symbol",
                  scoutedTag="p_scouted_tag",
                  throneTitle="p_throne_title", positiveTitle="p_throne_title_1",
                  negativeTitle="p_throne_title_2",
                  positiveImage="p_icon_tilte_1", negativeImage="p_icon_tilte_2")


def resource():
    sword = signs.image("p_sword", "icons/sp_icon_map_swords", (0, 0), 30, 3)
    ball = signs.image("p_ball", "icons/sp_map_level_plate", (46, 0), 44, 2, children=[sword])
    return banner("kingdom_resource_banner", "PVPResourceBanner", 1, [*level(0, "#E0B050"), ball],
                  level="p_level", ball="p_ball", sword="p_sword")


def named(name, kind, tiles):
    badge = node("badge", component("U2DAnchor", source="../p_user_name_plate", side=1),
                 children=level(0, "#F0604C"))
    return banner(name, kind, tiles, [*signs.label("p_user_name", (16, 0), left=28, size=23), badge],
                  userName="p_user_name", level="p_level")


def bar(name, text, y, sprite):
    width = 240
    fill = signs.image(name, sprite, (-width / 2, y), (width, 26), 2, sliced=True, pivot=(0, 0.5),
                       components=[component("U2DSlider", spriteMesh=".", length=width)])
    return [signs.image(f"{name}_back", "skin/sp_bar_back", (0, y), (width + 8, 32), sliced=True), fill,
            signs.text(text, (0, y), 21)]


def portal():
    boss = [signs.plate((-36, -48), (352, 140)), signs.image("p_portrait", None, (-168, -48), 72),
            signs.text("p_text_boss_name", size=24),
            *bar("p_boss_health", "p_text_boss_health", -34, "skin/sp_bar_red"),
            signs.text("p_text_boss_title", (0, -66), 20),
            *bar("p_boss_time", "p_text_boss_time", -96, "skin/sp_bar_blue")]
    return banner("kingdom_portal_banner", "PVPPortalBanner", 2,
                  [node("p_inactive", children=signs.label("p_portal_name")),
                   node("p_active", active=False, children=boss)],
                  inactive="p_inactive", portalName="p_portal_name", active="p_active", portrait="p_portrait",
                  healthSlider="p_boss_health", bossName="p_text_boss_name", bossHealth="p_text_boss_health",
                  timeSlider="p_boss_time", bossTitle="p_text_boss_title", bossTime="p_text_boss_time")


def fortress(name, tiles):
    return banner(name, "PVPFortressBanner", tiles, signs.label("p_fortress_name"),
                  fortressName="p_fortress_name")


def super_mine():
    monster = node("p_monster", children=[signs.image("p_monster_icon", None, (-150, -4), 60, 2),
                                          signs.text("p_abandon_timer", (16, 16), 20)])
    player = node("p_player", active=False,
                  children=[alliance_symbol((-150, -4), 56), signs.text("p_player_name", (16, 40), 24),
                                                      signs.text("p_gather_timer", (16, 16), 20)])
    sword = signs.image("p_sword", "icons/sp_icon_map_swords", (0, 0), 30, 3)
    ball = signs.image("p_ball", "icons/sp_map_level_plate", (196, -4), 44, 2,
                       children=[sword, signs.text("p_level", (0, 0), 23)])
    touch = node("touch", component("BoxCollider", size=[26, 7, 1]), component("InteractiveTrigger"))
    return banner("kingdom_super_mine_banner", "PVESuperMineBanner", 2,
                  [signs.plate((10, 10), (410, 92)), monster, player,
                   *bar("p_progress_bar_time", "p_time", -16, "skin/sp_bar_blue"), ball, touch],
                  monster="p_monster", abandonTimer="p_abandon_timer", monsterIcon="p_monster_icon",
                  player="p_player", level="p_level",
                  symbol="p_alliance_symbol", playerName="p_player_name", gatherTimer="p_gather_timer",
                  timeSlider="p_progress_bar_time",
                  sword="p_sword", ball="p_ball")


def throne():
    """Two lines over the throne: its holder, and how long he is safe or has to hold out."""
    player = node("p_player", active=False,
                  children=[*signs.label("p_user_name", (0, 44)), alliance_symbol((-222, 22), 72)])
    state = signs.text("p_text_status", (-84, 2), 23, outline="#FFF8E6")  # it turns as dark as the plate
    status = node("p_status", active=False,
                  children=[signs.plate((0, 2), (360, 42)), state, signs.text("p_value_time", (92, 2), 23)])
    return banner("kingdom_throne_banner", "PVPWonderBanner", 4, [player, status], symbol="p_alliance_symbol",
                  player="p_player",
                  status="p_status", textStatus="p_text_status", valueTime="p_value_time",
                  userName="p_user_name")


def throne_tower():
    bubble = node("p_bubble", active=False,
                  children=[signs.image("back", "skin/sp_bubble_round", (0, 74), (64, 72)),
                                                      signs.image("icon", "icons/sp_icon_map_swords", (0, 79),
                                                                  38, 2)])
    lock = signs.image("p_lock", "icons/sp_icon_lock", (0, 50), 48, 2, active=False)
    return banner("kingdom_throne_tower_banner", "PVPWonderTowerBanner", 3,
                  [node("p_player", active=False,
                        children=[*signs.label("p_user_name"), alliance_symbol((0, 56), 60)]), bubble, lock,
                   node("p_text_lock_group", active=False, children=signs.label("p_text_lock"))],
                  player="p_player", userName="p_user_name", symbol="p_alliance_symbol", bubble="p_bubble",
                  lock="p_lock",
                  lockGroup="p_text_lock_group", textLock="p_text_lock")


def mini_wonder():
    timer = node("p_timer_group", children=signs.label("p_timer", (0, -40), size=21))
    root = [signs.plate((0, 0), (310, 38)), signs.text("p_user_name", (-10, 0), 24, on_plate=True),
            *level(156, "#C78AF0"), alliance_symbol((-176, 0), 54), timer]
    return banner("kingdom_mini_wonder_banner", "PVPMiniWonderBanner", 3,
                  [node("p_root", active=False, children=root)],
                  userName="p_user_name", level="p_level", timer="p_timer", timerGroup="p_timer_group",
                  symbol="p_alliance_symbol", root="p_root")


def generate(out):
    banners = {4: city("kingdom_city_banner", 2), 5: city("kingdom_camp_banner", 1),
               6: named("kingdom_monster_banner", "PVPMonsterBanner", 1), 7: resource(),
               10: named("kingdom_gve_banner", "PVPGveBanner", 2),
               12: throne(), 13: throne_tower(), 14: mini_wonder(),
               16: fortress("kingdom_fortress_banner", 2), 17: fortress("kingdom_tower_banner", 1),
               18: portal(),
               19: banner("kingdom_hospital_banner", "PVPAllianceHospitalBanner", 1,
                          signs.label("p_name_status"), nameStatus="p_name_status"),
               1000: super_mine()}
    for template in banners.values():
        out.file(f"bundles/R/static+prefab_kingdomstatic_ui/{template['name']}.prefab", template)
    out.asset(f"{FOLDER}/server_banner.json",
              [{"Type": kind, "Prefab": template["name"]} for kind, template in banners.items()])
