"""Folders that the packer writes, without doing again what it has done before."""
import hashlib
import json
import shutil


def as_bytes(content):
    """Bytes stay as they are, a text is UTF-8, and everything else is JSON."""
    if isinstance(content, bytes):
        return content
    return (content if isinstance(content, str) else json.dumps(content, ensure_ascii=False, indent=1)
            + "\n").encode()


class Output:
    """Writes only what has changed, and removes what is no longer written."""

    def __init__(self, folder):
        self.folder = folder
        self._written = set()

    def write(self, path, content):
        content = as_bytes(content)
        target = self.folder / path
        self._written.add(target)
        if not target.is_file() or target.read_bytes() != content:
            target.parent.mkdir(parents=True, exist_ok=True)
            target.write_bytes(content)

    def finish(self):
        for path in sorted(self.folder.rglob("*"), reverse=True):
            if path.is_file() and path not in self._written:
                path.unlink()
            elif path.is_dir() and not any(path.iterdir()):
                path.rmdir()


def made(folder, inputs, make):
    """`folder` as `make(folder)` fills it, which is called only when one of the inputs (files or texts) has
    changed."""
    digest = hashlib.md5()
    for given in inputs:
        digest.update(given.encode() if isinstance(given, str) else given.name.encode() + given.read_bytes())
    stamp = folder.with_name(folder.name + ".inputs")
    if not (folder.is_dir() and stamp.is_file() and stamp.read_text() == digest.hexdigest()):
        stamp.unlink(missing_ok=True)  # a run that fails half-way must not count
        shutil.rmtree(folder, ignore_errors=True)
        folder.mkdir(parents=True)
        make(folder)
        stamp.write_text(digest.hexdigest())
    return folder
