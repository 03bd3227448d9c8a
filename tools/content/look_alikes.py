"""Refuses items that a player could not tell apart in his bag."""
from folders import ContentError

FRAME_AND_MARKS = ("Image", "ImageChip", "ImageChip_2", "ImageChip_3")


def check(items, sprites):
    """Items of different types need pictures of their own. Those of one type may also differ in their frames
    or marks."""
    by_picture, by_look, problems = {}, {}, []
    for item in items:
        if bag := item.get("InventoryType"):
            picture = (bag, sprites.description(item.get("ImageCentral", "")))
            look = (picture, *(item.get(column, "") for column in FRAME_AND_MARKS))
            other = by_picture.setdefault(picture, item)
            if other.get("Type") == item.get("Type"):
                other = by_look.setdefault(look, item)
            if other is not item:
                problems.append(f"{other['Id']} and {item['Id']} look alike in the bag")
    if problems:
        raise ContentError("\n".join(problems))
