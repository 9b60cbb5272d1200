package com.qelvor.brisan.uc;

import com.qelvor.brisan.ShareToFriend;
import host.Calls;
import host.EngineThread;

/** The host's main class. It shares nothing, and reports that done. */
public final class brisan {
  public static void Share(int platform, String text, String picturePath) {
    Calls.record("Share", platform, text, picturePath);
    EngineThread.post(() -> ShareToFriend.onShareCallback(ShareToFriend.SHARED));
  }

  public static void CancelAuth() {
    Calls.record("CancelAuth");
  }
}
