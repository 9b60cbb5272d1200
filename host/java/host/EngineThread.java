package host;

import java.util.Queue;
import java.util.concurrent.ConcurrentLinkedQueue;

/** The library's entries may only be called between two steps of the engine, so answers wait here. */
public final class EngineThread {
  private static final Queue<Runnable> queue = new ConcurrentLinkedQueue<>();

  public static void post(Runnable answer) {
    queue.add(answer);
  }

  /** Runs what was posted before this call. */
  public static void runQueued() {
    for (int count = queue.size(); count > 0; --count) queue.remove().run();
  }
}
