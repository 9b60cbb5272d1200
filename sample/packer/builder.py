"""Reads all sources, then writes the files of the pack that have changed and removes those that are gone."""

import hashlib
import importlib
import json
import multiprocessing
import sys
import traceback
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

from . import layouts, pack, screens, tables, texts
from .sources import TOP_LEVEL, Origin, SourceError, problems, report, stopped_modules

PLAIN_FOLDER = "files"
PROGRESS_STEP = 200


def build(areas, out, tools):
    """Brings `out` up to date with `areas` and the files or folders `tools`; returns the mistakes found."""
    state_file = out.with_suffix(".state")
    state = _read_state(state_file)
    stamp = _stamp([areas, *tools])
    if stamp == state["stamp"] and all((out / path).exists() for path in state["files"]):
        return []

    _read_sources(areas)
    if problems:
        return problems

    wanted = {recipe.path: recipe.fingerprint() for recipe in pack.recipes.values()}
    kept = {path: mark for path, mark in state["files"].items() if wanted.get(path) == mark and (out / path).exists()}
    for path in state["files"].keys() - wanted.keys():
        _remove(out, path)
    # Should this run be cut short, the next one trusts none of the files that it may have touched.
    _write_state(state_file, None, dict.fromkeys(wanted) | kept)
    _make_all([name for name, recipe in pack.recipes.items() if recipe.path not in kept], out)
    if not problems:
        _write_state(state_file, stamp, wanted)
    return problems


def _read_state(path):
    try:
        return json.loads(path.read_text())
    except (OSError, ValueError):
        return {"stamp": None, "files": {}}


def _write_state(path, stamp, files):
    path.write_text(json.dumps({"stamp": stamp, "files": files}))


def _files_in(root):
    found = [root] if root.is_file() else sorted(root.rglob("*"))
    return [path for path in found if path.is_file() and "__pycache__" not in path.parts and path.name[0] != "."]


def _stamp(roots):
    stats = [(str(path), path.stat()) for root in roots for path in _files_in(root)]
    return hashlib.sha1(repr([(name, stat.st_mtime_ns, stat.st_size) for name, stat in stats]).encode()).hexdigest()


def _read_sources(areas):
    sys.path.insert(0, str(areas.parent))
    sources = []
    for path in _files_in(areas):
        _, *inside = path.relative_to(areas).parts
        if len(inside) > 1 and inside[0] == PLAIN_FOLDER:
            pack.file("/".join(inside[1:]), path, Origin(str(path), 1))
        else:
            sources.append(path)

    # Texts and modules may ask for the numbers in the rows.
    readers = {".rows": tables.read, ".py": lambda path: _run_module(path, areas), ".texts": texts.read,
               ".screen": screens.read, ".layout": layouts.read}
    for suffix, read in readers.items():
        for path in sources:
            if path.suffix == suffix:
                read(path)
    for path in sources:
        if path.suffix not in readers:
            report(Origin(str(path), 1), f"sources end in {', '.join(readers)}; plain files go into {PLAIN_FOLDER}/")
    # Each of these adds to those after it.
    for kind in (layouts, screens, tables, texts):
        kind.write()


def _run_module(path, areas):
    try:
        importlib.import_module(_module_name(path, areas))
    except Exception as error:
        frames = traceback.extract_tb(error.__traceback__)
        running = [frame for frame in frames if frame.name == TOP_LEVEL and Path(frame.filename).is_relative_to(areas)]
        failed = [frame.filename for frame in running]
        if isinstance(error, SyntaxError):
            report(Origin(error.filename, error.lineno), error.msg)
            failed.append(error.filename)
        elif not (isinstance(error, ImportError) and error.name in stopped_modules):
            where = Origin(frames[-1].filename, frames[-1].lineno)
            report(Origin(running[-1].filename, running[-1].lineno),
                   error if isinstance(error, SourceError) else f"{error!r} at {where}")
        stopped_modules.update(_module_name(Path(file), areas) for file in failed if Path(file).is_relative_to(areas))
        # Python would run them anew for each importer, and define their rows again.
        sys.modules |= dict.fromkeys(stopped_modules)


def _module_name(path, areas):
    return ".".join(path.relative_to(areas.parent).with_suffix("").parts)


def _remove(out, path):
    target = out / path
    target.unlink(missing_ok=True)
    for folder in target.parents:
        if folder == out or not folder.is_dir() or any(folder.iterdir()):
            break
        folder.rmdir()


def _make_all(names, out):
    # Forked workers inherit the recipes, so only names travel.
    with ProcessPoolExecutor(mp_context=multiprocessing.get_context("fork")) as workers:
        for done, (name, failure) in enumerate(zip(names, workers.map(_make, names, [out] * len(names))), 1):
            if failure:
                report(pack.recipes.origins[name], f"{name}: {failure}")
            if done % PROGRESS_STEP == 0 or done == len(names):
                print(f"pack: {done} of {len(names)} files", flush=True)


def _make(name, out):
    """Writes one file, whole or not at all; returns what went wrong."""
    recipe = pack.recipes[name]
    try:
        content = recipe.make(*recipe.arguments)
    except SourceError as error:
        return str(error)
    target = out / recipe.path
    target.parent.mkdir(parents=True, exist_ok=True)
    partial = target.with_name(target.name + ".part")
    partial.write_bytes(content)
    partial.replace(target)
    return None
