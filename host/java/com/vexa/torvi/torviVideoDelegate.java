package com.vexa.torvi;

import host.Calls;
import host.EngineThread;

/** Ends every film at once, and notes the text that the game configures its player with. */
public final class torviVideoDelegate {
  public static void playVideo(String path, boolean flag) {
    Calls.record("playVideo", path, flag);
    EngineThread.post(() -> Calls.record("configured", getConfigStr()));
    EngineThread.post(() -> nativePlayVideoFinish(true));
  }

  private static native void nativePlayVideoFinish(boolean finished);

  private static native String getConfigStr();
}
