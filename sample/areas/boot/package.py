"""What the client needs before its first screen: font, versions and configuration."""

from pathlib import Path

from packer import file, setting

# FreeType reads the first face of the collection, whatever the file is called.
file("fonts/gbk.ttf", Path("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"))

# Both are compared byte by byte, so they have no line end.
file("game.ver", "1.0.0.p.c.3")
file("resource.ver", "15")

setting("url_directory_server", "tcp://127.0.0.1:27100")

# For the loopback server, which tells the same resource version.
file("scenario.txt", Path(__file__).resolve().parents[2] / "scenario.txt")
