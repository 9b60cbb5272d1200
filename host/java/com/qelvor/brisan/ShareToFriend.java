package com.qelvor.brisan;

/** Tells the game how a share has ended. */
public final class ShareToFriend {
  public static final int SHARED = 0;

  public static native void onShareCallback(int result);
}
