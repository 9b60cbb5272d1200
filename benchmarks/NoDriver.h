// For figures without the graphics driver: these take the place of its calls that store or draw pixels.
// Pictures are still read, decoded and made ready for it. Only one file of a program may include this.
#pragma once

#include <GLES2/gl2.h>

void glTexImage2D(GLenum, GLint, GLint, GLsizei, GLsizei, GLint, GLenum, GLenum, const void*) {}
void glTexSubImage2D(GLenum, GLint, GLint, GLint, GLsizei, GLsizei, GLenum, GLenum, const void*) {}
void glClear(GLbitfield) {}
// Without extensions the renderer draws through these calls only.
const GLubyte* glGetString(GLenum) { return reinterpret_cast<const GLubyte*>(""); }
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}
