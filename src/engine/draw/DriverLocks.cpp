// The driver that draws by the processor asks without its lock whether a picture is filled. If so it frees the lock and
// what the picture's threads wait at, while the last of them may still be waking the others there. That thread then
// writes into whatever lies there next: under load the game stood still for good or ended. So this takes the place of
// the system's function, for all libraries too, and waits until nobody holds the lock.
#include <pthread.h>

#include <ctime>

extern "C" int pthread_mutex_destroy(pthread_mutex_t* lock) noexcept {
    timespec latest{};  // for one that its own thread holds
    clock_gettime(CLOCK_REALTIME, &latest);
    ++latest.tv_sec;
    if (pthread_mutex_timedlock(lock, &latest) == 0) pthread_mutex_unlock(lock);
    return 0;  // it holds nothing that would have to be given back
}
