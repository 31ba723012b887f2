import java.lang.reflect.Method;
import java.lang.reflect.Modifier;
import java.util.Arrays;
import java.util.List;
import java.util.Map;
import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;

// Plays the game on a simulated phone. The classes below have every method that the game calls or implements in the
// app's Java part.
public class Phone {
    static final Set<String> called = ConcurrentHashMap.newKeySet();

    static native void callEverything();
    static native void runMain(String library, String data, String files);
    // The position is relative to the screen's size, from the top left.
    static native void touch(boolean down, float x, float y);
    static native void pause();
    static native void resume();
    static native void quit();

    public static void main(String[] given) throws Exception {
        // On a phone, the app's classes aren't loaded by the system's class loader either.
        Thread.currentThread().setContextClassLoader(Phone.class.getClassLoader());
        System.load(given[0]);
        checkMethods();

        System.load(given[1]);
        // If the system has ended the app during the social login or a purchase, the result arrives before the game
        // starts.
        FacebookNativeHelperInJava.nativeOnLogin(true, "");
        PurchaseNativeHelperInJava.nativeOnPayResult2(0, "vip_membership", "receipt", null, "GPA.1", null);
        new Thread(() -> runMain(given[1], given[2], given[3]), "SDLThread").start();
        await("callMyGraphAPI", () -> pass(10));
        await("loginWithReadPermissions", Phone::tapSocialLogin);
        FacebookNativeHelperInJava.loggedIn = true;
        FacebookNativeHelperInJava.nativeOnLogin(true, "");
        await("callMyGraphAPI", () -> pass(10));
        FacebookNativeHelperInJava.nativeOnAPI("/me", "{\"id\": \"T01\", \"name\": \"Robin\"}");
        // The test closes this stream when the server knows of the purchase.
        System.in.read();
        pause();
        await("showLocalNotification", () -> pass(10));
        called.clear();
        resume();
        // Only a visible game asks this again and again.
        await("isLoggedIn", () -> pass(10));
        quit();
    }

    // Fails if the game and these classes don't have the same methods.
    static void checkMethods() throws Exception {
        callEverything();
        for (Class<?> owner : List.of(PlatformUtilities.class, AppActivity.class, FacebookNativeHelperInJava.class,
                                      PurchaseNativeHelperInJava.class))
            for (Method method : owner.getDeclaredMethods())
                if (Modifier.isNative(method.getModifiers()))
                    method.invoke(null, Arrays.stream(method.getParameterTypes()).map(Phone::example).toArray());
                else if (!called.remove(method.getName()))
                    throw new AssertionError("The game doesn't call " + method);
    }

    static Object example(Class<?> type) {
        return type == String.class ? "" : type == boolean.class ? false : type == long.class ? 0L : (Object) 0;
    }

    // Repeats the action until the game calls the method.
    static void await(String method, Runnable action) {
        for (long end = System.nanoTime() + 60_000_000_000L; !called.remove(method); action.run())
            if (System.nanoTime() > end)
                throw new AssertionError("The game hasn't called " + method);
    }

    static void pass(int milliseconds) {
        try {
            Thread.sleep(milliseconds);
        } catch (InterruptedException problem) {
            throw new AssertionError(problem);
        }
    }

    // Holds the finger down for a while, since at first the buttons slide in, and another one passes this point.
    static void tapSocialLogin() {
        touch(true, 0.5f, 0.78f);
        pass(1000);
        touch(false, 0.5f, 0.78f);
        pass(100);
    }

    static <T> T answer(String method, T result) {
        called.add(method);
        return result;
    }
}

class PlatformUtilities {
    static native void nativeOnGalleryPicSelection(String path);
    static native void nativeHandlePlayAgeSignalResult(int status, int ageLower, int ageUpper, long approval,
                                                       String installId, int error, long time);

    static boolean isAppInstalled(String app) { return Phone.answer("isAppInstalled", false); }
    static String getDeviceId1() { return Phone.answer("getDeviceId1", "a-phone-of-the-test"); }
    static void sendToBack() { Phone.answer("sendToBack", null); }
    static boolean isConnectedToInternet() { return Phone.answer("isConnectedToInternet", true); }
    static boolean isConnectedFast() { return Phone.answer("isConnectedFast", true); }
    static boolean isConnectedToWifi() { return Phone.answer("isConnectedToWifi", true); }
    static int isGDPRUser() { return Phone.answer("isGDPRUser", 0); }
    static void shareTextWithShareIntent(String text) { Phone.answer("shareTextWithShareIntent", null); }
    static String getBillingCountryLocale() { return Phone.answer("getBillingCountryLocale", "IN"); }
    static String getSimCountry() { return Phone.answer("getSimCountry", "IN"); }
    static String getDeviceLocale() { return Phone.answer("getDeviceLocale", "en_IN"); }
    static void openGalleryForProfilePicSelection() { Phone.answer("openGalleryForProfilePicSelection", null); }
    static boolean hasNotificationPermission() { return Phone.answer("hasNotificationPermission", true); }
    static boolean shouldShowNotificationRequestPermissionRationale() {
        return Phone.answer("shouldShowNotificationRequestPermissionRationale", false);
    }
    static void askForNotificationPermission() { Phone.answer("askForNotificationPermission", null); }
    static String getReferralCodeFromPlaystore() { return Phone.answer("getReferralCodeFromPlaystore", null); }
    static void triggerGooglePlayInAppReview() { Phone.answer("triggerGooglePlayInAppReview", null); }
    static void openGooglePlayStoreReviewPage(boolean inApp) { Phone.answer("openGooglePlayStoreReviewPage", null); }
    static void fetchPlayAgeSignals() {
        Phone.answer("fetchPlayAgeSignals", null);
        final int verifiedAdult = 0;
        nativeHandlePlayAgeSignalResult(verifiedAdult, -1, -1, -1, null, 0, System.currentTimeMillis() / 1000);
    }
    static void testPlayAgeSignals(String age) { Phone.answer("testPlayAgeSignals", null); }
    static boolean hasPlayAgeSignalDebugOverride() { return Phone.answer("hasPlayAgeSignalDebugOverride", false); }
    static void clearAllPreferences() { Phone.answer("clearAllPreferences", null); }
    static void updateGoogleConsentModeV2(Map<String, Boolean> choices) {
        Phone.answer("updateGoogleConsentModeV2", null);
    }
}

class AppActivity {
    static void showLocalNotification(String text, int delay, int id) { Phone.answer("showLocalNotification", null); }
    static void cancelLocalNotification(int id) { Phone.answer("cancelLocalNotification", null); }
}

class FacebookNativeHelperInJava {
    static boolean loggedIn;

    // The game ignores these three calls if a string is null. The message can be empty.
    static native void nativeOnLogin(boolean success, String message);
    static native void nativeOnAPI(String path, String response);
    static native void nativeOnPermission(boolean granted, String message);

    static void loginWithReadPermissions(String permission) { Phone.answer("loginWithReadPermissions", null); }
    static void logout() { Phone.answer("logout", null); }
    static boolean isLoggedIn() { return Phone.answer("isLoggedIn", loggedIn); }
    static void callMyGraphAPI() { Phone.answer("callMyGraphAPI", null); }
}

class PurchaseNativeHelperInJava {
    static native void nativeOnPayResult(int state, String product, String receipt, String order);
    static native void nativeOnPayResult2(int state, String product, String receipt, String signature, String order,
                                          String token);
    static native void nativeOnRequestResult(int state, String message, String details, String token);
    static native void nativeOnConsumed(String product, String receipt, String signature, String order, String token);
    static native void nativeOnPurchaseHistory(String history);
    static native void nativeOnRestoreComplete(boolean success, String message);

    static boolean initIAP(String products) { return Phone.answer("initIAP", true); }
    static void fetchPlayStoreBillingLocale() { Phone.answer("fetchPlayStoreBillingLocale", null); }
    static boolean purchase(String product) { return Phone.answer("purchase", true); }
}
