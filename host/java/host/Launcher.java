package host;

import java.util.Scanner;

/**
 * The smallest host: Launcher LIBRARY PACK HOME DIRECTORY_ADDRESS [--window]. It runs the game until that or
 * the standard input ends, taps at each "X Y" that it reads there, and prints the calls that it gets.
 */
public final class Launcher {
  private static final long STEP_MILLISECONDS = 16;

  public static void main(String[] arguments) throws InterruptedException {
    System.load(arguments[0]);
    boolean inWindow = arguments.length > 4 && arguments[4].equals("--window");
    if (!GameSurface.launch(arguments[1], arguments[2], arguments[3], inWindow)) System.exit(1);

    Thread reader = new Thread(Launcher::readTaps);
    reader.setDaemon(true);
    reader.start();
    while (reader.isAlive() && GameSurface.step(STEP_MILLISECONDS / 1000.0)) {
      EngineThread.runQueued();
      System.out.print(Calls.take());
      Thread.sleep(STEP_MILLISECONDS);
    }
    GameSurface.close();
  }

  /** For a program that starts the VM itself and has the library linked in. */
  public static void loadByName() {
    System.loadLibrary("game");
  }

  private static void readTaps() {
    Scanner input = new Scanner(System.in);
    while (input.hasNextInt()) {
      int x = input.nextInt();
      int y = input.nextInt();
      EngineThread.post(() -> GameSurface.tap(x, y));
    }
  }
}
