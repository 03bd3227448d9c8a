"""Finds the text keys and sprite names that code, templates and tables spell out, so that none can be
missing."""
import dataclasses
import re

from folders import ContentError

_TOKEN = re.compile(r"""//[^\n]*|/\*.*?\*/|'(?:\\.|[^'\\\n])'|R"(\w*)\(.*?\)\1"|"((?:\\.|[^"\\\n])*)\"""",
                    re.DOTALL)
_SPRITE = re.compile(r"(?:\w+/)?(sp_\w+)(\{.*)?")
_WORDS = re.compile(r"([a-z][\w&]*_[\w&]*)(\{.*)?")

# A key is known by its form, or by the call that it stands in.
_KEY = re.compile(r"(id|toast|exception)_.*|.*_uppercase_.*|.*_(confirm|description|tip|warning)")
_NODE = re.compile(r"(p|ui|child)_")
_TAKES_KEY = re.compile(r"""
    ( ( \b(I18N|I18NEX|Toast|Ask)
      | \.(Popup|Dialog|Screen|Title|Label|Caption|Page|Tab|Text|Heading|Paragraph|Figure
            |Button|Toggle|Input|Empty|Says)
      ) \(
      ( \s* BIND\([^()]*\), )?                          # perhaps after the field that shows it,
      ( ([^(),;?] | \([^()]*\))* \? (\s*"[^"]*"\s*:)? )?  # or as one side of a choice
    | \("id_uppercase_\w+",                             # the text after a dialog's title
    ) \s*$""", re.VERBOSE)


@dataclasses.dataclass(frozen=True)
class Mention:
    kind: str  # "text" or "sprite"
    name: str
    place: str
    is_start: bool = False  # the code appends to it


def of_value(text, place, before="", after=""):
    """The mention that a cell or a quoted text is, if it is one. `before` and `after` are the code around
    it."""
    if match := _SPRITE.fullmatch(text):
        kind = "sprite"
    elif (match := _WORDS.fullmatch(text)) and _is_key(text, before):
        kind = "text"
    else:
        return None
    is_start = bool(match[2]) or text.endswith("_") or after.lstrip().startswith("+")
    return Mention(kind, match[1], place, is_start)


def _is_key(text, before):
    return not _NODE.match(text) and (_KEY.fullmatch(text) or _TAKES_KEY.search(before))


def in_file(path):
    """The mentions among the quoted texts of a C++ or JSON file. A line that ends in `// not content` has
    none."""
    source = path.read_text(encoding="utf-8")
    line, counted = 1, 0
    for token in _TOKEN.finditer(source):
        if token[2] and "_" in token[2]:
            start, end = token.span()
            line, counted = line + source.count("\n", counted, start), start
            after = source[end:end + 200].partition("\n")[0]
            mention = of_value(token[2], f"{path}:{line}", source[max(0, start - 160):start], after)
            if mention and not after.endswith("// not content"):
                yield mention


def check(mentions, known):
    """`known`: kind -> the names that there are."""
    def is_known(mention):
        names = known[mention.kind]
        return mention.name in names or mention.is_start and any(name.startswith(mention.name)
                                                                 for name in names)

    missing = [f"{mention.place}: there is no {mention.kind} {mention.name}"
               f"{'...' if mention.is_start else ''}"
               for mention in mentions if not is_known(mention)]
    if missing:
        raise ContentError("\n".join(["names that no content folder gives (docs/content.md):", *missing]))
