"""Finds the text keys and sprite names that code, templates and tables spell out, so that none can be missing."""
import dataclasses
import re

from folders import ContentError

_TOKEN = re.compile(r"""//[^\n]*|/\*.*?\*/|'(?:\\.|[^'\\\n])'|R"(\w*)\(.*?\)\1"|"((?:\\.|[^"\\\n])*)\"""", re.DOTALL)
_SPRITE = re.compile(r"(?:\w+/)?(sp_\w+)(\{.*)?")
_WORDS = re.compile(r"([a-z][\w&]*_[\w&]*)(\{.*)?")

# A key is known by its form,
_KEY = re.compile(r"(id|toast|exception)_.*|.*_uppercase_.*|.*_(confirm|description|tip|warning)")
_NODE = re.compile(r"(p|ui|child)_")
# or by what stands before it: a function that takes a key, also as one side of a choice, or the title of a dialog.
_TAKES_KEY = re.compile(r"""(\b(I18N(EX)?|Label|Title|Caption)\(([^(),;?]*(\([^()]*\))?[^(),;?]*\?(\s*"[^"]*"\s*:)?)?
                            |\("id_uppercase_\w+",)\s*$""", re.VERBOSE)


@dataclasses.dataclass(frozen=True)
class Mention:
    kind: str  # "text" or "sprite"
    name: str
    place: str
    is_start: bool = False  # the code appends to it


def of_value(text, place, before="", is_start=False):
    """The mention that a quoted text or a cell is, if it is one."""
    if match := _SPRITE.fullmatch(text):
        kind = "sprite"
    elif (match := _WORDS.fullmatch(text)) and not _NODE.match(text) and (_KEY.fullmatch(text) or _TAKES_KEY.search(before)):
        kind = "text"
    else:
        return None
    return Mention(kind, match[1], place, is_start or bool(match[2]) or match[1].endswith("_"))


def in_file(path):
    """The mentions among the quoted texts of a C++ or JSON file. A line that ends in `// not content` has none."""
    source = path.read_text(encoding="utf-8")
    for token in _TOKEN.finditer(source):
        if token[2] and "_" in token[2]:
            start, end = token.span()
            rest = source[end:end + 200].partition("\n")[0]
            mention = of_value(token[2], "", source[max(0, start - 160):start], rest.lstrip().startswith("+"))
            if mention and not rest.endswith("// not content"):
                yield dataclasses.replace(mention, place=f"{path}:{source.count(chr(10), 0, start) + 1}")


def check(mentions, known):
    """`known`: kind -> the names that there are."""
    def is_known(mention):
        names = known[mention.kind]
        return mention.name in names or mention.is_start and any(name.startswith(mention.name) for name in names)

    missing = [f"{mention.place}: there is no {mention.kind} {mention.name}{'...' if mention.is_start else ''}"
               for mention in mentions if not is_known(mention)]
    if missing:
        raise ContentError("\n".join(["names that no content folder gives (docs/content.md):", *missing]))
