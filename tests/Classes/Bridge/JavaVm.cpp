#include "tests/Classes/Bridge/JavaVm.h"

#include <cstdarg>

#include "Classes/Bridge/JavaText.h"
#include "Classes/Util/Strings.h"
#include "engine/base/EngineThread.h"
#include "engine/host/JavaVm.h"

extern "C" {

// A VM uses the segmentation signal for its own ends, and keeps its memory until the process ends.
// Only the direct caller of an allocation counts, so that our own leaks below a Java frame are still found.
JNIEXPORT const char* __asan_default_options() { return "handle_segv=0:malloc_context_size=2"; }
JNIEXPORT const char* __lsan_default_suppressions() {
  return "leak:libjvm.so\nleak:libjava.so\nleak:libzip.so\nleak:libz.so\n";
}

// By this name a VM knows that the library "game" is part of the program.
JNIEXPORT jint JNICALL JNI_OnLoad_game(JavaVM*, void*) { return JNI_VERSION_1_8; }

}  // extern "C"

namespace game {
namespace {

std::string complaints;

jint JNICALL noteComplaint(FILE*, const char* format, va_list arguments) {
  char text[1024];
  const int length = std::vsnprintf(text, sizeof text, format, arguments);
  std::fputs(text, stderr);
  complaints += text;
  return length;
}

}  // namespace

std::string builtLibrary(const std::string& name) {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "lib" / name;
}

JavaVm::JavaVm(const std::string& jar) {
  std::string texts[] = {"-Djava.class.path=" + builtLibrary(jar),
                         "-Xcheck:jni",
                         "-Xint",
                         "-XX:+UseSerialGC",
                         "-XX:-UsePerfData",
                         "-Xmx8m",
                         "vfprintf"};
  std::vector<JavaVMOption> options;
  for (std::string& text : texts) options.push_back({text.data()});
  options.back().extraInfo = reinterpret_cast<void*>(noteComplaint);
  JavaVMInitArgs arguments{JNI_VERSION_1_8, static_cast<jint>(options.size()), options.data()};
  JavaVM* vm = nullptr;
  if (JNI_CreateJavaVM(&vm, reinterpret_cast<void**>(&env_), &arguments) != JNI_OK)
    throw std::runtime_error("no Java VM");
  engine::setJavaVm(vm);
}

JavaVm::~JavaVm() {
  engine::dropQueuedFunctions();
  failOnException();
  EXPECT_EQ(complaints, "");
}

void JavaVm::answerInEveryStep() {
  run("host/Launcher", "loadByName");
  queueAnswers();
}

void JavaVm::queueAnswers() {
  engine::runOnEngineThread([this] {
    run("host/EngineThread", "runQueued");
    queueAnswers();
  });
}

void JavaVm::run(const char* className, const char* method) {
  const jclass owner = env_->FindClass(className);
  env_->CallStaticVoidMethod(owner, env_->GetStaticMethodID(owner, method, "()V"));
  failOnException();
  env_->DeleteLocalRef(owner);
}

std::vector<std::string> JavaVm::takeCalls() {
  const jclass owner = env_->FindClass("host/Calls");
  const jobject text =
      env_->CallStaticObjectMethod(owner, env_->GetStaticMethodID(owner, "take", "()Ljava/lang/String;"));
  failOnException();
  std::vector<std::string> lines;
  split(lines, fromJava(env_, static_cast<jstring>(text)), "\n");
  lines.pop_back();
  env_->DeleteLocalRef(text);
  env_->DeleteLocalRef(owner);
  return lines;
}

void JavaVm::failOnException() {
  if (!env_->ExceptionCheck()) return;
  env_->ExceptionDescribe();
  ADD_FAILURE() << "Java has thrown";
}

}  // namespace game
