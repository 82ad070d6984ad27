#include <dlfcn.h>
#include <pthread.h>

#include <atomic>
#include <chrono>
#include <thread>

// As a library finds it that is loaded later, like the driver.
TEST(DriverLocks, NoneIsTakenAwayWhileAnotherThreadHoldsIt) {
    const auto destroy = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_DEFAULT, "pthread_mutex_destroy"));
    pthread_mutex_t lock = PTHREAD_MUTEX_INITIALIZER;
    std::atomic<bool> isHeld = false, isDone = false;
    std::thread waker([&] {
        pthread_mutex_lock(&lock);
        isHeld = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        isDone = true;
        pthread_mutex_unlock(&lock);
    });
    while (!isHeld) std::this_thread::yield();
    destroy(&lock);
    EXPECT_TRUE(isDone);
    waker.join();
}
