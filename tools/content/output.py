"""Folders that the packer writes, without doing again what it has done before."""
import fcntl
import hashlib
import json
import os
import shutil


def as_bytes(content):
    """Bytes stay as they are, a text is UTF-8, and everything else is JSON."""
    if isinstance(content, bytes):
        return content
    return (content if isinstance(content, str) else json.dumps(content, ensure_ascii=False, indent=1)
            + "\n").encode()


def _write_whole(target, content):
    """A disk that is full leaves the old file, or none."""
    draft = target.with_name(target.name + ".draft")
    draft.write_bytes(content)
    draft.replace(target)


class Output:
    """Writes only what has changed, and removes what is no longer written.

    Others may read the files meanwhile: each is the old one or the new one, and whole. With `keeps_former`, what
    is no longer written stays until more has gone, and while a server holds the folder, so that the server can
    go on offering it.
    """

    def __init__(self, folder, keeps_former=False):
        self.folder = folder
        self._written = set()
        self._former = folder.with_name(folder.name + ".former") if keeps_former else None  # names what has stayed

    def write(self, path, content):
        content = as_bytes(content)
        target = self.folder / path
        self._written.add(target)
        if not target.is_file() or target.read_bytes() != content:
            target.parent.mkdir(parents=True, exist_ok=True)
            _write_whole(target, content)

    def finish(self):
        gone = {path for path in self.folder.rglob("*") if path.is_file()} - self._written
        for path in gone - self._staying(gone):
            path.unlink()
        for path in sorted(self.folder.rglob("*"), reverse=True):
            if path.is_dir() and not any(path.iterdir()):
                path.rmdir()

    def _staying(self, gone):
        if self._former is None:
            return set()
        if self._is_held():
            return gone
        names = self._former.read_text() if self._former.is_file() else ""  # which a full disk could leave, too
        known = {self.folder / name for name in json.loads(names or "[]")}
        if gone <= known:
            return gone
        _write_whole(self._former, as_bytes(sorted(str(path.relative_to(self.folder)) for path in gone - known)))
        return gone - known

    def _is_held(self):
        """Each server that runs shares the folder's lock."""
        folder = os.open(self.folder, os.O_RDONLY)
        try:
            fcntl.flock(folder, fcntl.LOCK_EX | fcntl.LOCK_NB)
        except OSError as problem:  # some file systems have no such locks
            return isinstance(problem, BlockingIOError)
        finally:
            os.close(folder)
        return False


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
