package com.qelvor.brisan;

import host.Calls;

/** The message box and the way out of the process, neither of which does anything. */
public final class MsgBox {
  public static void ShowMsg(String text) {
    Calls.record("ShowMsg", text);
  }

  public static void exitGame() {
    Calls.record("exitGame");
  }
}
