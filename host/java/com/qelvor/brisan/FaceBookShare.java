package com.qelvor.brisan;

import host.Calls;
import host.EngineThread;

/** Shares nothing, and reports that done. */
public final class FaceBookShare {
  private static final FaceBookShare instance = new FaceBookShare();

  public static FaceBookShare getInstance() {
    return instance;
  }

  public void sharePublish(String first, String second) {
    Calls.record("sharePublish", first, second);
    EngineThread.post(this::shareCallback);
  }

  private native void shareCallback();
}
