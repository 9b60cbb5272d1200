// What happens when a Java VM loads the library: the bridge gets the VM, and the host's class
// `host.GameSurface` gets the methods by which it runs the engine.
#include <jni.h>

#include <cstdlib>
#include <memory>
#include <random>

#include "Classes/App/GameApplication.h"
#include "Classes/Bridge/JavaText.h"
#include "engine/base/Files.h"
#include "engine/host/JavaVm.h"
#include "engine/host/OffscreenHost.h"
#include "engine/host/RunLoop.h"
#include "engine/host/WindowHost.h"
#include "engine/scene/Touch.h"

namespace {

constexpr char kSurfaceClass[] = "host/GameSurface";
constexpr char kWindowTitle[] = "城与阵";

struct RunningGame {
  RunningGame(std::unique_ptr<engine::Host> opened, game::LaunchOptions options)
      : host(std::move(opened)), loop(*host), application(std::move(options)) {}

  std::unique_ptr<engine::Host> host;
  engine::RunLoop loop;
  game::GameApplication application;
};

// Ended by the host, or never: a VM may exit on another thread while the engine's is still in a step.
RunningGame* running = nullptr;

std::unique_ptr<engine::Host> openHost(bool inWindow) {
  if (inWindow) return engine::WindowHost::open(kWindowTitle);
  return std::make_unique<engine::OffscreenHost>();
}

jboolean launch(JNIEnv* env, jclass, jstring pack, jstring home, jstring directoryAddress,
                jboolean inWindow) {
  if (running) return false;
  engine::files().setPackageRoot(game::fromJava(env, pack));
  engine::files().setWritableFolder(game::fromJava(env, home));
  srand48(std::random_device()());
  std::unique_ptr<engine::Host> host = openHost(inWindow);
  if (!host) return false;
  running = new RunningGame(std::move(host), {.directoryAddress = game::fromJava(env, directoryAddress)});
  return running->loop.launch(running->application);
}

jboolean step(JNIEnv*, jclass, jdouble seconds) {
  if (!running) return false;
  engine::director().step(seconds);
  return !engine::director().hasEnded();
}

// A window has its mouse instead.
void tap(JNIEnv*, jclass, jfloat x, jfloat y) {
  auto* host = running ? dynamic_cast<engine::OffscreenHost*>(running->host.get()) : nullptr;
  if (!host) return;
  host->post([finger = engine::Finger{0, {x, y}}](engine::EventSink& sink) {
    for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended})
      sink.touch(phase, {&finger, 1});
  });
}

void closeGame(JNIEnv*, jclass) { delete std::exchange(running, nullptr); }

JNINativeMethod method(const char* name, const char* signature, auto* function) {
  return {const_cast<char*>(name), const_cast<char*>(signature), reinterpret_cast<void*>(function)};
}

void bindSurface(JNIEnv* env) {
  const JNINativeMethod methods[] = {
      method("launch", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Z)Z", launch),
      method("step", "(D)Z", step), method("tap", "(FF)V", tap), method("close", "()V", closeGame)};
  if (const jclass surface = env->FindClass(kSurfaceClass))
    env->RegisterNatives(surface, methods, std::size(methods));
  // A host without the class can still load the library.
  env->ExceptionClear();
}

}  // namespace

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
  const jint version = engine::setJavaVm(vm);
  void* env = nullptr;
  if (vm->GetEnv(&env, version) == JNI_OK) bindSurface(static_cast<JNIEnv*>(env));
  return version;
}
