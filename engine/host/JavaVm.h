// The Java VM that has loaded the library, if one has.
#pragma once

struct JavaVM_;

namespace engine {

// For the library's load hook: keeps the VM and gives the JNI version to answer with.
int setJavaVm(JavaVM_* vm);
// Null where the host is not Java.
JavaVM_* javaVm();

}  // namespace engine
