package com.vexa.torvi;

import host.Calls;
import host.EngineThread;

/** Satellites that always see the same place. */
public final class GpsLocation {
  private static final GpsLocation instance = new GpsLocation();

  public static GpsLocation getInstance() {
    return instance;
  }

  public void startLocation() {
    Calls.record("startLocation");
    EngineThread.post(() -> setLocation(34.5f, 112.25f));
  }

  private native void setLocation(float latitude, float longitude);
}
