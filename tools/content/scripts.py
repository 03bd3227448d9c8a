"""Scripts for download: their bundle, and the signed list without which no client runs them.

src/game/shell/lua/signed_scripts.h describes the list.
"""
import hashlib
import json
import pathlib
import subprocess
import tempfile

from bundles import Bundle


def _openssl(*arguments):
    return subprocess.run(["openssl", *arguments], check=True, stdout=subprocess.PIPE).stdout


def own_key(path):
    """A private key for this build folder alone: no key that the sources hold could be a secret."""
    if not path.is_file() or path.stat().st_size == 0:  # a full disk leaves an empty one
        path.parent.mkdir(parents=True, exist_ok=True)
        path.touch(0o600)
        path.write_bytes(_openssl("genpkey", "-algorithm", "ed25519"))  # which itself wouldn't fail there
    return path


def public_key(key):
    return _openssl("pkey", "-in", key, "-pubout")


def signed_files(scripts, key):
    """File name -> bytes, to lie among the bundles. `scripts`: path inside the bundle -> file on disk."""
    bundle = Bundle("static+lua_script", scripts)
    content = bundle.content()
    digest = hashlib.sha256(content).hexdigest()
    with tempfile.TemporaryDirectory() as folder:
        message = pathlib.Path(folder) / "message"
        message.write_text(f"script bundles\n{bundle.name} {digest}\n", encoding="utf-8")
        signature = _openssl("pkeyutl", "-sign", "-rawin", "-inkey", key, "-in", message)
    signed = {"bundles": {bundle.name: digest}, "signature": signature.hex()}
    return {bundle.name: content, "script_bundles.json": json.dumps(signed, indent=1).encode()}
