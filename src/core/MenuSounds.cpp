/*
 * Plays menu sounds on a thread of its own, so that a menu needn't wait for them. Requests pass
 * through one number under a lock, and the first one starts the thread. A stop request, which the
 * destructor sends too, ends the thread and waits for it.
 */
#include "core/MenuSounds.h"

#include <condition_variable>
#include <mutex>
#include <thread>

#include "platform/platform.h"

namespace
{

// One thread sleeps until a sound is wanted. Requests that come while one is being started replace each other.
class SoundThread
{
public:
    ~SoundThread() { Request(MenuSoundStop); }

    void Request(int request)
    {
        std::unique_lock lock(m_lock);
        if (request == MenuSoundStop) {
            if (!m_thread.joinable())
                return;
            m_request = request;
            m_wanted.notify_one();
            std::thread ending = std::move(m_thread);
            lock.unlock();
            // Waits without the lock, which Run needs to wake and see the stop request.
            ending.join();
            return;
        }
        m_request = request;
        if (!m_thread.joinable())
            m_thread = std::thread([this] { Run(); });
        m_wanted.notify_one();
    }

private:
    void Run()
    {
        std::unique_lock lock(m_lock);
        for (;;) {
            m_wanted.wait(lock, [this] { return m_request != 0; });
            // Cleared under the lock, so a request that comes during the unlocked PlaySoundW below
            // is kept for the next round.
            int request = std::exchange(m_request, 0);
            if (request == MenuSoundStop)
                break;
            lock.unlock();
            PlaySoundW(request == MenuSoundCommand ? u"MenuCommand" : u"MenuPopup", nullptr,
                       SND_ALIAS | SND_NOWAIT | SND_NODEFAULT);
            lock.lock();
        }
        PlaySoundW(nullptr, nullptr, SND_PURGE);
    }

    std::mutex m_lock;
    std::condition_variable m_wanted;
    std::thread m_thread;
    int m_request = 0;
};

}

void PlayMenuSound(int request)
{
    if (!areMenuSoundsEnabled)
        return;
    static SoundThread thread;
    thread.Request(request);
}
