// The entries that the library exports for the Java host, which calls them on the engine thread.
#include <jni.h>

#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Bridge/JavaText.h"
#include "Classes/Bridge/ShareToFriend.h"

namespace {

// The pointer is used unchecked, so getInstane must not give null.
game::AndroidInterface& bridge() { return *game::AndroidInterface::getInstane(); }

}  // namespace

extern "C" {

// The VM finds an entry by its exported name, made up of the Java package, class and method.
// Renaming either side alone breaks the link, and the first call then throws UnsatisfiedLinkError.
JNIEXPORT void JNICALL Java_com_vexa_torvi_torviVideoDelegate_nativePlayVideoFinish(JNIEnv*, jobject,
                                                                                    jboolean value) {
  // A jboolean is a whole byte; any value but zero counts as true.
  bridge().playVideoFinish(value != JNI_FALSE);
}

JNIEXPORT jstring JNICALL Java_com_vexa_torvi_torviVideoDelegate_getConfigStr(JNIEnv* env, jobject) {
  // The new local reference passes to the Java caller, and the VM releases it.
  return game::toJava(env, bridge().getConfigStr());
}

JNIEXPORT void JNICALL Java_com_vexa_torvi_torviEditTextDelegate_nativeEditTextFinish(JNIEnv* env, jobject,
                                                                                      jstring text,
                                                                                      jint code) {
  // A null text arrives as an empty one.
  bridge().showEditTextFinish(game::fromJava(env, text), code);
}

JNIEXPORT void JNICALL Java_com_vexa_torvi_GpsLocation_setLocation(JNIEnv*, jobject, jfloat latitude,
                                                                   jfloat longitude) {
  bridge().setLocation(latitude, longitude);
}

JNIEXPORT void JNICALL Java_com_vexa_torvi_LBSHelper_nativeOnGetLocation(JNIEnv*, jobject, jfloat latitude,
                                                                         jfloat longitude) {
  // This ends in setLocation as well, so positions from both locators take the same path.
  bridge().onGetLocation(latitude, longitude);
}

JNIEXPORT void JNICALL Java_com_qelvor_brisan_InterfaceManageUC_initGame(JNIEnv*, jobject) {
  bridge().InitGame();
}

JNIEXPORT void JNICALL Java_com_qelvor_brisan_InterfaceManageUC_loginExit(JNIEnv*, jobject) {
  bridge().loginExit();
}

JNIEXPORT void JNICALL Java_com_qelvor_brisan_InterfaceManageUC_loginResult(JNIEnv* env, jobject, jint result,
                                                                            jstring sid) {
  // Any number but 0 means success, and a null sid becomes the empty text.
  bridge().loginResult(result != 0, game::fromJava(env, sid));
}

// A static method in Java, hence the jclass. It bypasses the bridge, and ShareToFriend drops the
// result if no global state exists.
JNIEXPORT void JNICALL Java_com_qelvor_brisan_ShareToFriend_onShareCallback(JNIEnv*, jclass, jint result) {
  game::ShareToFriend::onShareCallback(result);
}

// The host's social classes declare these; this channel makes no use of them.
JNIEXPORT void JNICALL Java_com_qelvor_brisan_FaceBookLogin_loginResult(JNIEnv*, jobject, jstring, jstring) {}
// The empty bodies must stay exported, since a Java call to a native method without one throws.
JNIEXPORT void JNICALL Java_com_qelvor_brisan_FaceBookLogin_loginExit(JNIEnv*, jobject) {}
JNIEXPORT void JNICALL Java_com_qelvor_brisan_FaceBookShare_shareCallback(JNIEnv*, jobject) {}

}  // extern "C"
