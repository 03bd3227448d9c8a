"""Collects the texts of every language. What nobody has written yet gets a plain English text made from its key."""
import json
import re

# How code and tables name texts.
_KEYS = re.compile(r'"((?:id|toast|popup|tips?|exception)_\w+)"|(?:I18N(?:EX)?|Label|Title|Caption)\(\s*"(\w+)"')


def keys_of(folders):
    """All text keys that the client's sources mention, and those whose texts take an argument."""
    keys, filled = set(), set()
    for folder in folders:
        for path in sorted(folder.rglob("*")):
            if path.suffix in (".cpp", ".h"):
                source = path.read_text(encoding="utf-8")
                keys.update(first or second for first, second in _KEYS.findall(source))
                filled.update(re.findall(r'I18N(?:EX)?\(\s*"(\w+)",', source))
    return keys, filled


def plain_text(key, is_filled):
    """id_uppercase_get_more -> GET MORE, id_num_day_ago -> {0} day ago, id_alliance_power -> Alliance power."""
    is_upper = "uppercase_" in key
    words = re.sub(r"^id_|uppercase_|_(description|desc|text|title)$", "", key).split("_")
    words = ["{0}" if word == "num" else word for word in words]
    if is_filled and "{0}" not in words:
        words.append("{0}")
    text = " ".join(word for word in words if word)
    return text.upper() if is_upper else text[:1].upper() + text[1:]


def read(folder):
    """Language code -> {key: text} for every file of a folder."""
    return {path.stem: json.loads(path.read_text(encoding="utf-8")) for path in sorted(folder.glob("*.json"))}


def complete(languages, more_english, sources):
    """Fills the gaps: English from the keys, every other language from English."""
    english = dict(more_english)
    english.update(languages.get("en", {}))
    keys, filled = keys_of(sources)
    for key in sorted(keys):
        english.setdefault(key, plain_text(key, key in filled))
    return {code: english if code == "en" else {**english, **texts} for code, texts in {"en": {}, **languages}.items()}
