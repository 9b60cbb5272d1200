/*
 * Turns requests of the game into calls of Java methods. A function here builds a JavaCall for one
 * host class, which obtains the thread's JNIEnv and opens a frame for local references. The method
 * is then looked up by name and signature, the arguments are packed as jvalues and the call is
 * made. Exceptions are cleared after lookups and calls, because a pending one would forbid the
 * next JNI call and would surface in the Java code that is returned to.
 */
#include "Classes/Bridge/AndroidInterfaceJni.h"

#include <optional>
#include <utility>

#include "Classes/Bridge/JavaText.h"
#include "engine/base/Log.h"
#include "engine/host/Host.h"
#include "engine/host/JavaVm.h"

namespace game {
namespace {

using engine::log;
using engine::LogLevel;

constexpr char kTag[] = "AndroidInterfaceJni";

// Each value is an index into strClassNames, so both lists must keep the same order and length:
// kGps is 4 and picks the fifth name.
enum HostClass {
  kVideo,
  kEditText,
  kWebView,
  kMsgBox,
  kGps,
  kNetworkLocation,
  kShare,
  kUtil,
  kChannel,
  kActivity
};

// Written with slashes, the form that FindClass takes and that askStaticObject puts into a
// signature.
constexpr const char* strClassNames[] = {
    "com/vexa/torvi/torviVideoDelegate",   "com/vexa/torvi/torviEditTextDelegate",
    "com/vexa/torvi/torviWebViewDelegate", "com/qelvor/brisan/MsgBox",
    "com/vexa/torvi/GpsLocation",          "com/vexa/torvi/LBSHelper",
    "com/qelvor/brisan/FaceBookShare",     "com/qelvor/UtilQelvor",
    "com/qelvor/brisan/InterfaceManageUC", "com/qelvor/brisan/uc/brisan",
};

struct JavaMethodRef {
  jclass owner;
  jmethodID id;
};

// A thread that the VM does not know yet is attached, and it stays so, since nothing here detaches
// it. After null no JNI call is possible.
JNIEnv* acquireJniEnv() {
  JavaVM* vm = engine::javaVm();
  if (!vm) {
    log(LogLevel::Debug, kTag, "No Java VM is available");
    return nullptr;
  }
  void* env = nullptr;
  const jint status = vm->GetEnv(&env, JNI_VERSION_1_4);
  if (status == JNI_OK) return static_cast<JNIEnv*>(env);
  if (status == JNI_EDETACHED) {
    if (vm->AttachCurrentThread(&env, nullptr) == JNI_OK) return static_cast<JNIEnv*>(env);
    log(LogLevel::Debug, kTag, "Failed to get the environment using AttachCurrentThread()");
    return nullptr;
  }
  if (status == JNI_EVERSION) log(LogLevel::Debug, kTag, "JNI interface version 1.4 not supported");
  log(LogLevel::Debug, kTag, "Failed to get the environment using GetEnv()");
  return nullptr;
}

// While an exception is pending, no other call may be made.
bool dropException(JNIEnv* env) {
  const bool isPending = env->ExceptionCheck();
  if (isPending) env->ExceptionClear();
  return isPending;
}

// An unknown class makes FindClass throw and return null; the exception ends here and the caller
// tests for null. The search uses the class loader of the Java code that is running on this
// thread, so a thread without any does not find the application's own classes.
jclass findJavaClass(HostClass hostClass, JNIEnv* env) {
  const jclass found = env->FindClass(strClassNames[hostClass]);
  if (dropException(env)) log(LogLevel::Debug, kTag, "Failed to find class of %s", strClassNames[hostClass]);
  return found;
}

jvalue argument(JNIEnv*, bool flag) { return {.z = flag}; }
jvalue argument(JNIEnv*, int number) { return {.i = number}; }
jvalue argument(JNIEnv* env, std::string_view text) { return {.l = toJava(env, text)}; }

// The calls of one operation to one host class. The local references that they make end with it.
class JavaCall {
 public:
  explicit JavaCall(HostClass hostClass) : hostClass_(hostClass), env_(acquireJniEnv()) {
    // A frame that can't be opened leaves an exception and nothing to pop. Setting env_ to null
    // covers both: the lookups give up and the destructor does nothing.
    if (env_ && env_->PushLocalFrame(kLocalReferences) != JNI_OK) dropException(std::exchange(env_, nullptr));
  }
  ~JavaCall() {
    // Frees the classes, texts and instance_ together, so no reference obtained through this
    // object may be kept beyond it.
    if (env_) env_->PopLocalFrame(nullptr);
  }
  // A copy would pop the same frame a second time.
  JavaCall(const JavaCall&) = delete;
  JavaCall& operator=(const JavaCall&) = delete;

  std::optional<JavaMethodRef> findStaticJavaMethod(const char* name, const char* signature) const {
    return find(&JNIEnv::GetStaticMethodID, "static method", name, signature);
  }
  std::optional<JavaMethodRef> findJavaMethod(const char* name, const char* signature) const {
    return find(&JNIEnv::GetMethodID, "method", name, signature);
  }

  template <class... Arguments>
  void callStatic(const std::optional<JavaMethodRef>& method, Arguments... arguments) const {
    if (!method) return;
    // The empty last element keeps the array from having no elements when a method takes no
    // arguments. A method that was found implies a usable env_, which the conversion of texts
    // needs. That conversion can throw, hence the check before the call.
    const jvalue values[] = {argument(env_, arguments)..., {}};
    if (isRefused()) return;
    env_->CallStaticVoidMethodA(method->owner, method->id, values);
    hasThrown();
  }
  template <class... Arguments>
  void callStatic(const char* name, const char* signature, Arguments... arguments) const {
    callStatic(findStaticJavaMethod(name, signature), arguments...);
  }
  std::string askStaticText(const char* name) const {
    // A missing answer becomes the empty text. The characters are copied out before the frame that
    // holds the Java string is popped.
    return fromJava(env_, static_cast<jstring>(askStaticObject(name, "java/lang/String")));
  }

  // These two go to the class's one object.
  template <class... Arguments>
  void call(const char* name, const char* signature, Arguments... arguments) {
    const auto method = findOnInstance(name, signature);
    if (!method) return;
    const jvalue values[] = {argument(env_, arguments)..., {}};
    if (isRefused()) return;
    env_->CallVoidMethodA(instance_, method->id, values);
    hasThrown();
  }
  int askNumber(const char* name) {
    const auto method = findOnInstance(name, "()I");
    if (!method) return 0;
    const jint answer = env_->CallIntMethod(instance_, method->id);
    // After an exception the returned number has no meaning.
    return hasThrown() ? 0 : answer;
  }

 private:
  // Enough for the largest call here: ucExtendData_jni makes seven, namely the class twice, once
  // for getInstance and once for the method, the instance and four texts.
  static constexpr jint kLocalReferences = 16;
  using LookUp = jmethodID (JNIEnv::*)(jclass, const char*, const char*);

  std::optional<JavaMethodRef> find(LookUp lookUp, const char* kind, const char* name,
                                    const char* signature) const {
    const jclass owner = env_ ? findJavaClass(hostClass_, env_) : nullptr;
    if (!owner) return std::nullopt;
    const jmethodID id = (env_->*lookUp)(owner, name, signature);
    // A failed lookup always throws, so the exception serves as the test and the id needs none.
    if (!dropException(env_)) return JavaMethodRef{owner, id};
    log(LogLevel::Debug, kTag, "Failed to find %s id of %s", kind, name);
    return std::nullopt;
  }

  std::optional<JavaMethodRef> findOnInstance(const char* name, const char* signature) {
    // The object is kept for further calls through the same JavaCall, as in showWebView_jni. After
    // a failure it is still null, and the next call asks again.
    if (!instance_) instance_ = askStaticObject("getInstance", strClassNames[hostClass_]);
    return instance_ ? findJavaMethod(name, signature) : std::nullopt;
  }

  jobject askStaticObject(const char* name, const std::string& resultClass) const {
    // For GetMainExpansionFile this gives "()Ljava/lang/String;", and for getInstance the host
    // class itself is the result type.
    const auto method = findStaticJavaMethod(name, ("()L" + resultClass + ";").c_str());
    if (!method) return nullptr;
    const jobject answer = env_->CallStaticObjectMethod(method->owner, method->id);
    return hasThrown() ? nullptr : answer;
  }

  // Java may have no room for a text.
  bool isRefused() const {
    if (!dropException(env_)) return false;
    log(LogLevel::Warning, kTag, "A text for %s is too long", strClassNames[hostClass_]);
    return true;
  }

  bool hasThrown() const {
    if (!dropException(env_)) return false;
    log(LogLevel::Warning, kTag, "A method of %s threw an exception", strClassNames[hostClass_]);
    return true;
  }

  HostClass hostClass_;
  JNIEnv* env_;
  jobject instance_ = nullptr;
};

constexpr char kNoArguments[] = "()V";

}  // namespace

void playVideo_jni(std::string_view path, bool flag) {
  // The temporary lives until the end of the statement, so its frame is still open during the
  // call.
  JavaCall(kVideo).callStatic("playVideo", "(Ljava/lang/String;Z)V", path, flag);
}

void showEditText_jni(std::string_view text, int first, int second) {
  log(LogLevel::Debug, kTag, "showEditText_jni 1");
  // The lookup is separate from the call so that the second log line appears only if the method
  // exists; callStatic ignores an empty result.
  const JavaCall java(kEditText);
  const auto method = java.findStaticJavaMethod("showEditText", "(Ljava/lang/String;II)V");
  if (method) log(LogLevel::Debug, kTag, "showEditText_jni 2");
  java.callStatic(method, text, first, second);
}

void showWebView_jni(std::string_view url, float x, float y, float width, float height) {
  JavaCall java(kWebView);
  // The Java side takes whole pixels, and the casts cut off the fraction: 10.9 becomes 10. The
  // view is placed whatever the address is; the check below decides only whether a page is loaded.
  java.call("displayWebView", "(IIII)V", static_cast<int>(x), static_cast<int>(y), static_cast<int>(width),
            static_cast<int>(height));
  if (engine::isWebAddress(url))
    java.call("updateURL", "(Ljava/lang/String;)V", url);
  else
    log(LogLevel::Warning, kTag, "not shown, since it is no http or https address: %s",
        std::string(url).c_str());
}

void removeWebView_jni() { JavaCall(kWebView).call("removeWebView", kNoArguments); }

void showMsgBox_jni(std::string_view text) {
  JavaCall(kMsgBox).callStatic("ShowMsg", "(Ljava/lang/String;)V", text);
}

// The method for leaving the game belongs to the same Java class as the message box.
void exitGame_jni() { JavaCall(kMsgBox).callStatic("exitGame", kNoArguments); }
void startLocation_jni() { JavaCall(kGps).call("startLocation", kNoArguments); }
void startGetLocation_jni() { JavaCall(kNetworkLocation).call("startGetLocation", kNoArguments); }

void shareFB_jni(std::string_view first, std::string_view second) {
  JavaCall(kShare).call("sharePublish", "(Ljava/lang/String;Ljava/lang/String;)V", first, second);
}

void share_jni(int platform, std::string_view text, std::string_view picturePath) {
  JavaCall(kActivity).callStatic("Share", "(ILjava/lang/String;Ljava/lang/String;)V", platform, text,
                                 picturePath);
}

void cancelAuth_jni() { JavaCall(kActivity).callStatic("CancelAuth", kNoArguments); }

void getMainExpansionFile_jni(std::string& out) {
  out = JavaCall(kUtil).askStaticText("GetMainExpansionFile");
}

// For these three numbers a 0 may be the host's own answer or stand for a failed call; the caller
// can't tell which.
int getCpId_jni() { return JavaCall(kChannel).askNumber("getCpId"); }
int getGameId_jni() { return JavaCall(kChannel).askNumber("getGameId"); }
int getServerId_jni() { return JavaCall(kChannel).askNumber("getServerId"); }
void initSDK_jni() { JavaCall(kChannel).call("initSDK", kNoArguments); }
void loginUC_jni() { JavaCall(kChannel).call("loginUC", kNoArguments); }
void logoutUC_jni() { JavaCall(kChannel).call("logoutUC", kNoArguments); }
void exitUC_jni() { JavaCall(kChannel).call("exitUC", kNoArguments); }
void showFloatButton_jni() { JavaCall(kChannel).call("showFloatButton", kNoArguments); }
void hideFloatButton_jni() { JavaCall(kChannel).call("hideFloatButton", kNoArguments); }

void ucExtendData_jni(std::string_view playerId, std::string_view name, std::string_view level,
                      std::string_view serverName, int serverId) {
  JavaCall(kChannel).call("ucExtendData",
                          "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;I)V",
                          playerId, name, level, serverName, serverId);
}

}  // namespace game
