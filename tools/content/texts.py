"""Collects the texts of every language from the folders' texts/<code>.json."""
import collections
import re

from folders import ContentError, Names, read_json

CAPTION = "id_uppercase_"


def read(folders, *kinds):
    """Language code -> {key: text}, from the sub-folders `kinds`."""
    languages = collections.defaultdict(lambda: Names("the text"))
    for folder in folders:
        for kind in kinds:
            for path in folder.files(kind, "*.json").values():
                for key, text in read_json(path).items():
                    languages[path.stem].add(key, text, path)
    return languages


def check_translations(languages):
    """A key that was renamed would lose its translations unnoticed."""
    for found in languages.values():
        for key in found.keys() - languages["en"].keys():
            raise ContentError(f"{found.place_of(key)}: no English text has the key {key}")


def with_whole_figures(text):
    """No line ends between a number and its unit: 15 min."""
    return re.sub(r"(?<=[\d}]) (?=(?:h|min|s|d|km)\b)", "\N{NO-BREAK SPACE}", text)


def caption(key):
    """What a caption says unless somebody writes it: id_uppercase_get_more -> GET MORE, id_uppercase_day_num
    -> DAY {0}."""
    return " ".join("{0}" if word == "num" else word for word in key.removeprefix(CAPTION).split("_")).upper()
