#include <dlfcn.h>
#include <pthread.h>

#include <atomic>
#include <cerrno>
#include <chrono>
#include <thread>

namespace {

int Destroy(pthread_mutex_t& lock) {  // as a library finds it that is loaded later, like the driver
    return reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_DEFAULT, "pthread_mutex_destroy"))(&lock);
}

}

TEST(DriverLocks, NoneIsTakenAwayWhileAnotherThreadHoldsIt) {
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
    EXPECT_EQ(Destroy(lock), 0);
    EXPECT_TRUE(isDone);
    waker.join();
}

TEST(DriverLocks, OneThatNobodyElseWillGiveBackIsNotWaitedFor) {
    const auto start = std::chrono::steady_clock::now();
    pthread_mutex_t own = PTHREAD_MUTEX_INITIALIZER;
    pthread_mutex_lock(&own);
    EXPECT_EQ(Destroy(own), EBUSY);

    pthread_mutexattr_t kind;
    pthread_mutexattr_init(&kind);
    pthread_mutexattr_setrobust(&kind, PTHREAD_MUTEX_ROBUST);
    pthread_mutex_t left;
    pthread_mutex_init(&left, &kind);
    std::thread([&] { pthread_mutex_lock(&left); }).join();
    EXPECT_EQ(Destroy(left), 0);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(500));
}
