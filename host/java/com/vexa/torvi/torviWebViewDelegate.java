package com.vexa.torvi;

import host.Calls;

/** A web view that shows nothing. */
public final class torviWebViewDelegate {
  private static final torviWebViewDelegate instance = new torviWebViewDelegate();

  public static torviWebViewDelegate getInstance() {
    return instance;
  }

  public void displayWebView(int x, int y, int width, int height) {
    Calls.record("displayWebView", x, y, width, height);
  }

  public void updateURL(String url) {
    Calls.record("updateURL", url);
  }

  public void removeWebView() {
    Calls.record("removeWebView");
  }
}
