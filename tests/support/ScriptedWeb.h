/*
 * Stands in for a web engine without loading anything. Opening a page creates a record that the
 * test's engine and the returned page share: the page writes requests into it, and the test reads
 * them there. In the other direction the test calls Tell on the record, which passes news to the
 * listener given at opening. Requests that expect an answer get a fixed one before the call
 * returns.
 */
#pragma once
// A browser for tests: it notes what it is asked for, and tells what the test wants it to.

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "platform/host/WebEngine.h"

namespace test
{

struct WebPageRecord {
    platform::host::WebPage::Listener listener;
    std::vector<std::u16string> addresses;
    std::vector<std::u16string> scripts;
    // One entry for each answer, in order; true lets the navigation go on.
    std::vector<bool> answers;         // to navigations
    std::vector<std::u16string> files; // that the user has chosen for it
    std::vector<std::string> refused;  // that it offered
    std::vector<platform::host::Event> input;
    std::vector<std::uint32_t> pixels;
    SIZE size{};
    int reloads = 0;
    // The sum of all moves, so one step back and one forward leave 0.
    int steps = 0;
    bool isOpen = true;

    void Tell(const platform::host::WebNews& news)
    {
        // Calls a copy, so that the function stays alive while it runs even if the listener in the
        // record is replaced meanwhile. A closed page tells nothing.
        if (auto tell = isOpen ? listener : nullptr)
            tell(news);
    }
    void Tell(platform::host::WebNewsType type) { Tell(platform::host::WebNews{.type = type}); }
};

class ScriptedWeb final : public platform::host::WebEngine, public std::enable_shared_from_this<ScriptedWeb>
{
public:
    using Listener = platform::host::WebPage::Listener;

    std::unique_ptr<platform::host::WebPage> OpenPage(Listener listener) override
    {
        pages.push_back(std::make_shared<WebPageRecord>());
        pages.back()->listener = std::move(listener);
        return std::make_unique<Page>(pages.back());
    }
    std::unique_ptr<platform::host::WebPage> AcceptWindow(std::uint64_t window, Listener listener) override
    {
        // The number is noted first, then the window gets a page and a record like any other.
        accepted.push_back(window);
        return OpenPage(std::move(listener));
    }
    void RefuseWindow(std::uint64_t window) override { refused.push_back(window); }

    std::vector<std::shared_ptr<WebPageRecord>> pages;
    std::vector<std::uint64_t> accepted, refused;

private:
    class Page final : public platform::host::WebPage
    {
    public:
        explicit Page(std::shared_ptr<WebPageRecord> record) : m_record(std::move(record)) {}
        // The record outlives the page, because the engine holds it too; from here on Tell is
        // silent.
        ~Page() override { m_record->isOpen = false; }

        void Navigate(std::u16string_view address) override { m_record->addresses.emplace_back(address); }
        void AnswerNavigation(std::uint64_t, bool go) override { m_record->answers.push_back(go); }
        void Reload() override { ++m_record->reloads; }
        void Stop() override {}
        void Go(int steps) override { m_record->steps += steps; }
        void Evaluate(std::u16string_view script, std::function<void(std::u16string)> answer) override
        {
            // Every script gets the same result, whatever it says; callers that want none may pass
            // an empty function.
            m_record->scripts.emplace_back(script);
            if (answer)
                answer(u"42");
        }
        void GetContent(const std::string&, std::function<void(bool, std::vector<std::uint8_t>)> answer) override
        {
            // Unlike Evaluate this calls the function unchecked, so it has to be callable.
            answer(true, {'h', 'i'});
        }
        void AnswerFiles(const std::vector<std::u16string>& paths) override { m_record->files = paths; }
        void AnswerOffer(const std::string& request, const std::u16string& path) override
        {
            // An empty path is a refusal: the request is noted as refused, and the list of files
            // holds one empty name.
            m_record->files = {path};
            if (path.empty())
                m_record->refused.push_back(request);
        }
        void OpenDeveloperTools() override {}
        void SetSize(SIZE size, double, const RECT&) override
        {
            m_record->size = size;
            // One value per pixel, 12 for a size of 4 x 3, all in one colour. Neither side may be
            // negative, as the casts would make it huge.
            m_record->pixels.assign(size_t(size.cx) * size_t(size.cy), 0xFF336699);
        }
        void SetVisible(bool) override {}
        void SetFocus(bool) override {}
        void SendInput(const platform::host::Event& event, int) override { m_record->input.push_back(event); }
        void ClosePopups() override {}
        platform::host::Pixels Picture(int) override
        {
            // Points into the record without copying, so the picture holds until the next SetSize.
            return {m_record->pixels.data(), m_record->size.cx, m_record->size.cx, m_record->size.cy};
        }
        platform::host::Pixels CursorPicture(POINT&) override { return {}; }

    private:
        std::shared_ptr<WebPageRecord> m_record;
    };
};

}
