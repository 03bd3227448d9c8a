"""The levels of alliances, the benefits of help and speed-ups, and the glint on banners."""
from templates import component, node

# Each has its value before anything adds to it, and its name.
BENEFITS = {
    "alliance_help_max_times": (10, "Helpers per request"),
    "alliance_help_time": (60, "Seconds saved per help"),
    "alliance_building_speedup_save": (20, "Building speed-ups in store"),
    "alliance_research_speedup_save": (20, "Research speed-ups in store"),
    "alliance_building_speedup_receive": (12, "Building speed-ups per day"),
    "alliance_research_speedup_receive": (12, "Research speed-ups per day"),
    "alliance_building_get_speedup": (3, "Your building speed-ups for a charge"),
    "alliance_research_get_speedup": (2, "Your research speed-ups for a charge"),
    "alliance_building_send_speedup": (1, "Members' building speed-ups for a charge"),
    "alliance_research_send_speedup": (1, "Members' research speed-ups for a charge"),
}

# Points that a member gives in a week to be rewarded. The same at each level: a reward that was earned stays
# open when the alliance rises. So does what the vault asks for.
MIN_DONATE = 300


def glint(number, color):
    star = component("Image", sprite="alliance_art/sp_alliance_banner_glint", color=color,
                     raycastTarget=False)
    corner = {"anchorMin": [0.68, 0.78], "anchorMax": [0.94, 0.98], "offsets": [0, 0, 0, 0]}
    whole = {"anchorMin": [0, 0], "anchorMax": [1, 1], "offsets": [0, 0, 0, 0]}
    return node(f"vfx_ui_banner_0{number}", component("VisualEffect", autoPlay=True), rect=whole,
                children=[node("glint", star, component("Animation", clips=["vfx_ui_banner_twinkle"],
                                                       playAutomatically=True), rect=corner)])


def generate(out):
    out.rows("alliance_levels", [{
        "Id": f"alliance_level_{level}", "Level": level, "Experience": 6000 * level * (level - 1),
        "MinDonate": MIN_DONATE, "HonorPackageId": "honor_chest",
        "Benefits": f"benefits/alliance_help_max_times:{level} benefits/alliance_hospital_beds:{500 * level}",
        "BenefitsDisplay_1": ["alliance_level_benefit_helps", "alliance_level_benefit_beds"],
        "BenefitsDisplay_2": ["alliance_level_benefit_more"] * 2,
        "BenefitsDisplay_3": [f"{level}", f"{500 * level}"]}
        for level in range(1, 11)])
    for priority, (name, (base, title)) in enumerate(BENEFITS.items(), 80):
        out.rows("benefits", [{"Id": name, "Type": "integer", "Priority": priority, "LocKey": "=" + title}])
        out.rows("benefits_base", [{"Id": f"benefits/{name}", "Type": 0, "Param": base}])
        out.rows("benefit_calc", [{"Id": f"calc_{name}", "Formula": 1, "BaseBenefit": name,
                                   "ResultDataType": "int_down", "Minimum": 0, "Maximum": 10000}])
    out.asset("Prefab/Vfx/vfx_ui_banner_twinkle.anim", {"length": 4, "loop": True, "curves": [
        {"property": "scale", "ease": "OutQuad",
         "keys": [[0, [0, 0, 1]], [0.4, [1, 1, 1]], [1, [0, 0, 1]], [4, [0, 0, 1]]]}]})
    for number, color in enumerate(["#FFE9A8FF", "#DFF4FFFF", "#F1FFC8FF"], 1):
        out.asset(f"Prefab/Vfx/vfx_ui_banner_0{number}.prefab", glint(number, color))
