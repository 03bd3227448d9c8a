"""What the tutorial shows. Each function makes one node."""

YSANDE = "character_npc_female_sniper"


def says(text, who=None):
    """One line in a balloon."""
    return {"type": "talk", "says": text, **({"who": who} if who else {})}


def dialog(group, **more):
    return {"type": "talkEx", "param1": group, **more}


def tap(control, **more):
    """A control: Window/name."""
    return {"type": "ui", "at": control, **more}


def menu(button, **more):
    """A button of the circle menu around a building."""
    return tap(f"CityTouchCircleUIMediator/{button}", **more)


def thing(name, x, y, **more):
    """What stands near that place of the city, whose depth follows from its y."""
    return {"type": "building", "param1": name, "near": [x, y, 1500 + y], "size": [150, 130],
            "ring": [150, 130], **more}


def building(name, x, y, **more):
    return thing(f"citybuilding_{name}", x, y, **more)


def plot(slot, **more):
    return {"type": "tile", "param1": slot, "size": [150, 110], "ring": [150, 110], **more}


def wait(seconds, **more):
    return {"type": "wait", "time": seconds * 1000, **more}


BUILD = "BuildingConstructionUIMediator/p_btn_build"
CLOSE_CHAPTER = tap("ChapterQuestUIMediator/p_custom_btn_close")

DEFAULT = [
    [dialog("dialog_tutorial_welcome")],
    [says("Our people sleep in tents. Give them a roof: there is room for a house over here."),
     plot("1101"),
     tap("BuildingSelectUIMediator/p_btn_select"),
     tap(BUILD, id="default_house_build", done=True),
     wait(5.5)],
    [says("Well done! A city is only as strong as its stronghold. Let us make yours larger."),
     building("stronghold_1", 0, 0, size=[190, 190], ring=[190, 190]),
     menu("city_building_upgrade"),
     tap(BUILD, id="default_castle_build", done=True),
     wait(6.5)],
    [says("My rangers have seen riders in the woods. We need soldiers, and we need them now!", YSANDE),
     building("barracks_1", 2.8, 0),
     menu("city_building_training"),
     tap("TrainingUIMediator/p_btn_train", id="default_train_start", done=True),
     wait(6.5),
     # The bubble above them can be tapped, too.
     building("barracks_1", 2.8, 0, id="default_collect", param2='{"y": 0.3}', size=[150, 190],
              ring=[150, 190])],
    [dialog("dialog_tutorial_alarm"),
     {"type": "pve", "id": "default_battle"}],
    [says("They will be back. Let us see what else lurks outside our walls.", YSANDE),
     tap("HudLowerRightMediator/p_btn_kingdom", timeout=0),
     {"type": "special", "size": [130, 110], "ring": [130, 110]},
     tap("KingdomMonsterDetailUIMediator/p_btn_attack"),
     tap("MarchSoliderSelectUIMediator/p_btn_march_1", done=True),
     {"type": "fight"},
     says("Well fought! Your troops know the way home. Let us go back to the city meanwhile.", YSANDE),
     tap("HudLowerRightMediator/p_btn_city")],
    [dialog("dialog_tutorial_farewell"),
     tap("HudQuestChapterMediator/p_btn_quest_chapter")],
]

SPEED_UP = [[says("This will take a while. You have speed-ups in your bag: use one!"),
             {"type": "job", "timeout": 5},
             menu("city_building_item_speedup")]]

# Each starts when the player first reaches its feature.
LESSONS = {
    "transaction": [[says("Other lords sell here what you lack, and pay well for what you have too much of."),
                     menu("city_building_trading")]],
    "treasury": [[says("A treasure map! Open it at the intel post, and send somebody to dig.")]],
    "arsenal": [[says("In the forge we make swords and armour for you. "
                      "Some of it helps your army, some your city."),
                 menu("city_building_forge")]],
    "build_speed_up": SPEED_UP,
    "train_speed_up": SPEED_UP,
    "research_speed_up": SPEED_UP,
    "get_more": [[says("Something is missing for that. Plants outside your walls make more of it, "
                       "and the merchants sell some at once."),
                  tap("ResourceNotEnoughMediator/p_btn_close")],
                 [tap("BuildingConstructionUIMediator/p_btn_get_more")]],
    "collect_beast": [[says("Your beast is well again! Visit it in the altar: it can fight at once."),
                       building("dinosaur_center_1", 1.4, 0.7, timeout=5),
                       menu("city_building_beast_info")]],
    "alliance": [[says("An alliance stands together: help the others whenever they call."),
                  tap("AllianceUIMediator/p_btn_help_member")]],
    "city_pve_out": [[says("A quest is done! Come and collect your reward."),
                      tap("CityPVEUIMediator/p_comp_btn_close_full_screen")],
                     [tap("HudQuestChapterMediator/p_btn_quest_chapter", timeout=20)]],
    "join_alliance": [[says("Nobody holds this land alone. Look who would like to have you!"),
                       tap("JoinAllianceUIMediator/p_alliance_slot")]],
    "back_city": [[says("Your soldiers come home by themselves. "
                        "You can go back to your city whenever you like.")]],
    "dark_knight": [[says("Again and again, rebels come to the kingdom. "
                           "With your alliance you can stand up to them."),
                     CLOSE_CHAPTER],
                    [tap("HudLowerRightMediator/p_btn_event_center")]],
    "second_queue": [[says("A second builder is looking for work. Two houses grow as fast as one!"),
                      tap("ExtraBuilderUIMediator/p_btn_hire")]],
    "first_chapter": [[says("This is what to do next. I can always show you the way."),
                       tap("ChapterQuestUIMediator/p_btn_go_to")]],
    "dugout": [[says("Under this hatch there is room for soldiers. Hide them when an enemy is too strong."),
                thing("city_dugout", 2.2, -4.2, timeout=5),
                menu("city_building_dugout_hide")]],
    "resistance_donation": [[says("The resistance needs supplies. Whoever gives is not forgotten."),
                             tap("HudLowerRightMediator/p_btn_event_center")]],
    "mail": [[says("There is a letter for you!"), CLOSE_CHAPTER],
             [tap("HudLowerRightMediator/p_btn_mail")]],
    "talent": [[says("You have grown, my lord. Choose what you want to be good at."),
                tap("HudPlayerInfoMediator/p_btn_avatar"),
                tap("PlayerProfileUIMediator/p_btn_talent")]],
    "dungeon_skill": [[says("Your fighters have skills of their own. Tap one that isn't dark: it comes next.",
                            YSANDE)]],
    "dungeon_pickup_blood": [[says("A potion! Once you are hurt, use it from your bag: it heals the whole squad.",
                                   YSANDE),
                              tap("BeastDungeonHudUIMediator/p_btn_inventory", timeout=20)]],
    "goto_dungeon_store": [[says(
        "The coins from the caves are worth something: there is a shop at the entrance.", YSANDE)]],
}
