package host;

/** Runs the engine. The library binds these methods when it is loaded; all belong to one thread. */
public final class GameSurface {
  /**
   * Launches the game, in a window or without a picture. An empty directory address leaves the configured one.
   * False when it cannot start.
   */
  public static native boolean launch(String pack, String home, String directoryAddress, boolean inWindow);

  /** False once the game has ended. */
  public static native boolean step(double seconds);

  /** Taps a game that has no window, in design points from the lower left corner. */
  public static native void tap(float x, float y);

  public static native void close();
}
