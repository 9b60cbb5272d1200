package com.qelvor.brisan;

/** A social sign-in, which the library never asks for. */
public final class FaceBookLogin {
  public static void signInAndOut() {
    loginResult("user", "token");
    loginExit();
  }

  private static native void loginResult(String user, String token);

  private static native void loginExit();
}
