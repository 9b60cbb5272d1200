package com.vexa.torvi;

import host.Calls;
import host.EngineThread;

/** A text dialog that is confirmed as it stands. */
public final class torviEditTextDelegate {
  public static void showEditText(String text, int first, int second) {
    Calls.record("showEditText", text, first, second);
    EngineThread.post(() -> nativeEditTextFinish(text, 1));
  }

  private static native void nativeEditTextFinish(String text, int code);
}
