// Texts on their way to and from Java. They travel as UTF-16: what JNI calls UTF-8 is a dialect, in which an
// emoji in a player's name or a stray byte is garbled or ends the process.
#pragma once

#include <jni.h>

#include <string>
#include <string_view>

namespace game {

// A new local reference.
jstring toJava(JNIEnv* env, std::string_view utf8);
// Empty for null.
std::string fromJava(JNIEnv* env, jstring text);

}  // namespace game
