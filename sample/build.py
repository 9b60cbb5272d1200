#!/usr/bin/env python3
"""Builds the sample game's sources into the pack that the client reads."""

import argparse
import fcntl
import sys
from pathlib import Path

SAMPLE = Path(__file__).resolve().parent
COLUMNS = SAMPLE.parent / "Classes" / "Data"
sys.path.insert(0, str(COLUMNS / "gen"))

from packer import builder, preview, rules


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("--areas", type=Path, default=SAMPLE / "areas", help="the sources")
    parser.add_argument("--out", type=Path, default=SAMPLE.parent / "build" / "pack", help="the pack's folder")
    parser.add_argument("--show", nargs=2, metavar=("PATTERN", "PNG"),
                        help="also put the pack's pictures that match PATTERN side by side into PNG")
    options = parser.parse_args()

    options.out.mkdir(parents=True, exist_ok=True)
    with open(options.out.with_suffix(".lock"), "w") as lock:
        # The test and release builds share one pack.
        fcntl.flock(lock, fcntl.LOCK_EX)
        tools = [SAMPLE, COLUMNS / "gen", COLUMNS / "tables.txt", *rules.HEADERS]
        problems = builder.build(options.areas.resolve(), options.out, tools)
    for problem in problems:
        print(problem, file=sys.stderr)
    if options.show and not problems:
        preview.show(options.out, options.show[0], Path(options.show[1]))
    return 1 if problems else 0


if __name__ == "__main__":
    sys.exit(main())
