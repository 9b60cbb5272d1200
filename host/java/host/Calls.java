package host;

import java.util.Arrays;
import java.util.stream.Collectors;

/** What the library has asked of the stubs, one line a call: "playVideo(a.mp4, false)". */
public final class Calls {
  private static final StringBuilder lines = new StringBuilder();

  public static synchronized void record(String method, Object... arguments) {
    lines.append(Arrays.stream(arguments).map(String::valueOf).collect(Collectors.joining(", ", method + "(", ")\n")));
  }

  /** The lines since the last time. */
  public static synchronized String take() {
    String taken = lines.toString();
    lines.setLength(0);
    return taken;
  }
}
