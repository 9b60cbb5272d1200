package com.qelvor.brisan;

/** All that there is of a host which is out of step with the library. */
public final class InterfaceManageUC {
  public static InterfaceManageUC getInstance() {
    return new InterfaceManageUC();
  }

  public int getCpId() {
    return 11;
  }

  public int getGameId() {
    throw new IllegalStateException("not initialised");
  }
}
