"""SVG to PNG and JPEG. librsvg is called inside the process: starting a program costs more than most pictures."""

import ctypes
import functools
from ctypes import POINTER, byref, c_char_p, c_size_t, c_void_p

from .sources import SourceError

FORMATS = {".png": (b"png", b"compression", b"4"), ".jpg": (b"jpeg", b"quality", b"92")}


class _GError(ctypes.Structure):
    _fields_ = [("domain", ctypes.c_uint32), ("code", ctypes.c_int), ("message", c_char_p)]


@functools.cache
def _library():
    """librsvg, through which GLib and gdk-pixbuf are reached too."""
    library = ctypes.CDLL("librsvg-2.so.2")
    library.rsvg_handle_new_from_data.restype = c_void_p
    library.rsvg_handle_get_pixbuf.restype = c_void_p
    return library


def render(svg, suffix):
    rsvg = _library()
    error = POINTER(_GError)()
    source = svg.encode()
    handle = c_void_p(rsvg.rsvg_handle_new_from_data(source, c_size_t(len(source)), byref(error)))
    if not handle:
        raise SourceError(error.contents.message.decode().strip())
    pixels = c_void_p(rsvg.rsvg_handle_get_pixbuf(handle))
    rsvg.g_object_unref(handle)
    if not pixels:
        raise SourceError("librsvg cannot draw it")

    buffer, size = c_void_p(), c_size_t()
    kind, option, value = FORMATS[suffix]
    saved = rsvg.gdk_pixbuf_save_to_buffer(pixels, byref(buffer), byref(size), kind, byref(error), option, value, None)
    rsvg.g_object_unref(pixels)
    if not saved:
        raise SourceError(error.contents.message.decode())
    encoded = ctypes.string_at(buffer, size.value)
    rsvg.g_free(buffer)
    return encoded
