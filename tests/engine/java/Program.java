import java.util.Map;
import java.util.TreeMap;

// The Java side of the test. Responds to calls from Library.cpp and calls its native methods.
public class Program {
    static native void ask();
    static native void onLogin(boolean in, String message);
    static native void onPermission(boolean given, String message);
    static native void onAge(int status, int lower, int upper, long approval, String id, int error, long time);

    static String greet(String name) {
        return name.codePointCount(0, name.length()) + " characters: " + name + " \uD83C\uDCA1";
    }
    static String nothing() {
        return null;
    }
    static String halfACharacter() {
        return "\uD83C!";
    }
    static int broken() {
        throw new IllegalStateException("broken \uD83D\uDCA5");
    }
    static long sum(int small, long large, boolean negative) {
        return negative ? -(small + large) : small + large;
    }
    static boolean isMap(Map<String, Boolean> choices) {
        return new TreeMap<>(choices).toString().equals("{ads=true, tracking \uD83D\uDC40=false}");
    }

    public static void main(String[] library) {
        // On a phone, the app's classes aren't loaded by the system's class loader either.
        Thread.currentThread().setContextClassLoader(Program.class.getClassLoader());
        System.load(library[0]);
        ask();
        onLogin(true, "hello \uD83D\uDE00");
        onPermission(false, null);
        onPermission(false, "no");
        onAge(1, 13, 17, 1L << 40, "", -2, -3);
    }
}
