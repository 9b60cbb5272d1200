/*
 * Keeps the Java VM's pointer in an atomic, so that one thread may set it while others read.
 */
#include "engine/host/JavaVm.h"

#include <atomic>

namespace engine {
namespace {

constexpr int kJniVersion1_4 = 0x00010004;

std::atomic<JavaVM_*> loadedBy{nullptr};

}  // namespace

int setJavaVm(JavaVM_* vm) {
  loadedBy = vm;
  return kJniVersion1_4;
}

JavaVM_* javaVm() { return loadedBy; }

}  // namespace engine
