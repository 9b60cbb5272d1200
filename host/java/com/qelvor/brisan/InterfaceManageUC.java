package com.qelvor.brisan;

import host.Calls;
import host.EngineThread;

/** A channel platform that is ready at once and signs everybody in. */
public final class InterfaceManageUC {
  private static final InterfaceManageUC instance = new InterfaceManageUC();

  public static InterfaceManageUC getInstance() {
    return instance;
  }

  public int getCpId() {
    Calls.record("getCpId");
    return 11;
  }

  public int getGameId() {
    Calls.record("getGameId");
    return 22;
  }

  public int getServerId() {
    Calls.record("getServerId");
    return 33;
  }

  public void initSDK() {
    Calls.record("initSDK");
    EngineThread.post(this::initGame);
  }

  public void loginUC() {
    Calls.record("loginUC");
    EngineThread.post(() -> loginResult(1, "java-session"));
  }

  public void logoutUC() {
    Calls.record("logoutUC");
    EngineThread.post(this::loginExit);
  }

  public void exitUC() {
    Calls.record("exitUC");
  }

  public void showFloatButton() {
    Calls.record("showFloatButton");
  }

  public void hideFloatButton() {
    Calls.record("hideFloatButton");
  }

  public void ucExtendData(String playerId, String name, String level, String serverName, int serverId) {
    Calls.record("ucExtendData", playerId, name, level, serverName, serverId);
  }

  /** The player closes the sign-in window, so there is no session. */
  public static void cancelLogin() {
    instance.loginResult(0, null);
  }

  private native void initGame();

  private native void loginResult(int result, String session);

  private native void loginExit();
}
