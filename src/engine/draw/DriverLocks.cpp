// The driver that draws by the processor asks without its lock whether a picture is filled. If so it frees the lock and
// what the picture's threads wait at, while the last of them may still be waking the others there. That thread then
// writes into whatever lies there next: under load the game stood still for good or ended. So this takes the place of
// the system's function, for all libraries too, and waits until no other thread holds the lock.
#include <pthread.h>
#include <unistd.h>

#include <cerrno>
#include <ctime>

extern "C" int pthread_mutex_destroy(pthread_mutex_t* lock) noexcept {
    int result = pthread_mutex_trylock(lock);
    if (result == EBUSY && lock->__data.__owner != gettid()) {
        timespec latest{};  // its thread may have ended
        clock_gettime(CLOCK_MONOTONIC, &latest);
        ++latest.tv_sec;
        result = pthread_mutex_clocklock(lock, CLOCK_MONOTONIC, &latest);
    }
    if (result == 0 || result == EOWNERDEAD) pthread_mutex_unlock(lock);
    return result == EBUSY || result == ETIMEDOUT ? EBUSY : 0;  // it holds nothing that would have to be given back
}
