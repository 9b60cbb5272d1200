#pragma once

#include <jni.h>

#include <string>
#include <vector>

#include "Classes/Bridge/HostCalls.h"

namespace game {

// The path of a file that the build has put beside the shared library.
std::string builtLibrary(const std::string& name);

// A real Java VM with the classes of a jar, as the game's host. It checks every JNI call, and a complaint
// fails the test. A process can start only one.
class JavaVm : public HostCalls {
 public:
  explicit JavaVm(const std::string& jar = "java_host.jar");
  ~JavaVm() override;

  // From now on the stubs' answers reach the game, in the step after the question.
  void answerInEveryStep();
  // Runs a static Java method without arguments.
  void run(const char* className, const char* method);
  // What the stubs have recorded since the last time.
  std::vector<std::string> takeCalls();

 private:
  void queueAnswers();
  void failOnException();

  JNIEnv* env_ = nullptr;
};

}  // namespace game
