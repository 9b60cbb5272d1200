package com.vexa.torvi;

import host.Calls;
import host.EngineThread;

/** A network that always reports the same place. */
public final class LBSHelper {
  private static final LBSHelper instance = new LBSHelper();

  public static LBSHelper getInstance() {
    return instance;
  }

  public void startGetLocation() {
    Calls.record("startGetLocation");
    EngineThread.post(() -> nativeOnGetLocation(30.5f, 104.25f));
  }

  private native void nativeOnGetLocation(float latitude, float longitude);
}
