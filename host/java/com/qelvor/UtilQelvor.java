package com.qelvor;

import host.Calls;

/** Knows where the expansion file is. */
public final class UtilQelvor {
  public static String GetMainExpansionFile() {
    Calls.record("GetMainExpansionFile");
    return "/expansion/main.obb";
  }
}
