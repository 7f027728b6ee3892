// Files that come from pages: those that they offer, and the pages themselves, printed to one.
#include <QJsonArray>
#include <algorithm>
#include <filesystem>
#include <fstream>

#include "platform/base/String.h"
#include "platform/host/WebBrowserPage.h"

namespace platform::host
{

using namespace Qt::StringLiterals;

// Frames within a page have names of their own; what is theirs belongs to the page that the user is in.
std::shared_ptr<WebBrowserPage> WebBrowser::PageOfFrame(const QString& frame) const
{
    // An exact match wins. An empty frame skips this search, since it names no page, and goes
    // straight to the one with the focus; OfferPreview asks that way on purpose.
    auto page = std::ranges::find_if(m_pages, [&](auto& each) { return !frame.isEmpty() && each->Target() == frame; });
    if (page == m_pages.end())
        page = std::ranges::find_if(m_pages, [](auto& each) { return each->HasFocus(); });
    // Null when the frame is unknown and no page has the focus, so callers must check.
    return page == m_pages.end() ? nullptr : *page;
}

// The caller must hold the page while it calls: the weak pointer is locked here without a check.
void WebBrowser::Offer(const std::string& file, Download download)
{
    auto page = download.page.lock();
    // The name is copied before the download is moved away in the next step.
    WebNews news{.type = WebNewsType::FileOffered, .text = download.name, .request = file};
    // The entry is there before the page hears of it, because SaveOffered looks it up by the same
    // key when the answer comes.
    m_downloads[file] = std::move(download);
    page->Tell(news);
}

void WebBrowser::OnDownload(const QString& method, const QJsonObject& parameters)
{
    std::string file = parameters["guid"_L1].toString().toStdString();
    if (method == "Browser.downloadWillBegin"_L1) {
        // The name comes from the page: it must not lead to another folder.
        QString name = parameters["suggestedFilename"_L1].toString().section(u'/', -1);
        // Without a page nobody could be asked for a place, so the download is cancelled and no
        // entry is made.
        if (auto page = PageOfFrame(parameters["frameId"_L1].toString()))
            Offer(file, {.page = page, .name = name.toStdU16String()});
        else
            Send({}, "Browser.cancelDownload", {{"guid"_L1, parameters["guid"_L1]}});
        return;
    }
    // A refused file has lost its entry in SaveOffered already, so the browser's later word on it
    // ends here and the page hears of no loss.
    auto found = m_downloads.find(file);
    if (found == m_downloads.end())
        return;
    QString state = parameters["state"_L1].toString();
    // Other states, such as progress, change nothing.
    if (state == "completed"_L1) {
        found->second.isComplete = true;
        Save(file);
    } else if (state == "canceled"_L1) {
        Download lost = std::move(found->second);
        m_downloads.erase(found);
        if (auto page = lost.page.lock())
            page->Tell({.type = WebNewsType::FileLost, .text = lost.name});
    }
}

// An empty path means that the user refused. Otherwise the path is one of the two things that Save
// waits for.
void WebBrowser::SaveOffered(const std::string& file, const std::u16string& path)
{
    auto found = m_downloads.find(file);
    if (found == m_downloads.end())
        return;
    if (path.empty()) {
        m_downloads.erase(found);
        Send({}, "Browser.cancelDownload", {{"guid"_L1, QString::fromStdString(file)}});
        std::error_code error; // it may have been there already
        std::filesystem::remove(DownloadFolder() + "/" + file, error);
        return;
    }
    found->second.path = ToUtf8(path);
    Save(file);
}

void WebBrowser::Save(const std::string& file)
{
    // Both callers have just found the entry; for an unknown file this would create an empty one.
    Download& download = m_downloads[file];
    // Completion and path come in either order. Whichever is first stops here, and the second call
    // moves the file.
    if (!download.isComplete || download.path.empty())
        return;
    Download done = std::move(download);
    m_downloads.erase(file);
    std::string from = DownloadFolder() + "/" + file;
    std::error_code error;
    std::filesystem::rename(from, done.path, error);
    if (error) { // another disk
        // This sets the error anew, so below it tells only whether the copy failed. The removal
        // has an error of its own to keep that result.
        std::filesystem::copy_file(from, done.path, std::filesystem::copy_options::overwrite_existing, error);
        std::error_code ignored;
        std::filesystem::remove(from, ignored);
    }
    if (auto page = done.page.lock(); page && error)
        page->Tell({.type = WebNewsType::FileLost, .text = done.name});
}

// --- The preview of a printed page

// Its dialog for the place of a file doesn't exist on this screen, and nothing would happen: it tells us instead.
void WebBrowser::WatchPreview()
{
    Send({}, "Target.attachToTarget", {{"targetId"_L1, m_preview}, {"flatten"_L1, true}}, [this](auto& result) {
        // The capturing listener runs ahead of the dialog's own handlers, so chrome.send is
        // already replaced when they use it. Only a doPrint to a file is held back and reported
        // through panoplySave; everything else is passed on unchanged.
        const QLatin1StringView script(R"(for (const type of ['click', 'keydown'])
            addEventListener(type, () => {
                const send = chrome.send, toFile = 1;
                chrome.send = (name, values) => {
                    if (name === 'doPrint' && JSON.parse(values[1]).printerType === toFile)
                        panoplySave('');
                    else
                        send.call(chrome, name, values);
                };
            }, { capture: true, once: true });)");
        // Kept because OfferPreview closes the dialog through the same session. The binding is
        // added before the script that calls it.
        m_previewSession = result["sessionId"_L1].toString();
        Send(m_previewSession, "Runtime.enable");
        Send(m_previewSession, "Runtime.addBinding", {{"name"_L1, "panoplySave"_L1}});
        Send(m_previewSession, "Runtime.evaluate", {{"expression"_L1, script}});
    });
}

// What it shows is the file; it lies in a frame of its own.
void WebBrowser::OfferPreview()
{
    auto close = [this] {
        Send(m_previewSession, "Runtime.evaluate",
             {{"expression"_L1, "chrome.send('closePrintPreviewDialog'); chrome.send('dialogClose')"_L1}});
    };
    // Runs once the content has arrived, or with an empty result when reading failed. The dialog
    // is closed in both cases, even if no page is left to tell.
    auto save = [this, close](const QJsonObject& result) {
        auto page = PageOfFrame({});
        QByteArray content = QByteArray::fromBase64(result["result"_L1].toObject()["value"_L1].toString().toLatin1());
        close();
        if (!page)
            return;
        // A slash would make folders of the title: "Offer 3/4" becomes "Offer 3_4.pdf".
        const std::u16string name = (page->Title().replace(u'/', u'_') + ".pdf"_L1).toStdU16String();
        // Counts through the whole process, so two prints get "printed 1" and "printed 2" and
        // never share an entry.
        static int last = 0;
        std::string file = "printed " + std::to_string(++last);
        std::error_code error;
        std::filesystem::create_directories(DownloadFolder(), error);
        std::ofstream copy(DownloadFolder() + "/" + file, std::ios::binary);
        copy.write(content.data(), content.size());
        copy.close();
        // Closing first writes out what was buffered, so a late failure shows here too.
        if (content.isEmpty() || !copy) // the disk may be full
            return page->Tell({.type = WebNewsType::FileLost, .text = name});
        // Complete from the start, as no download event will follow: the user's path alone sets
        // off Save.
        Offer(file, {.page = page, .name = name, .isComplete = true});
    };
    Send({}, "Target.getTargets", {}, [this, save](const QJsonObject& result) {
        for (const QJsonValue& each : result["targetInfos"_L1].toArray()) {
            QJsonObject target = each.toObject();
            if (!target["url"_L1].toString().startsWith("chrome-untrusted://print/"_L1))
                continue;
            Send({}, "Target.attachToTarget", {{"targetId"_L1, target["targetId"_L1]}, {"flatten"_L1, true}},
                 [this, save](const QJsonObject& attached) {
                     // The bytes travel as base64 because an answer is JSON; save decodes them.
                     const char* const read = "fetch(location.href).then(file => file.arrayBuffer())"
                                              ".then(bytes => new Uint8Array(bytes).toBase64())";
                     Send(attached["sessionId"_L1].toString(), "Runtime.evaluate",
                          {{"expression"_L1, QString::fromLatin1(read)},
                           {"awaitPromise"_L1, true},
                           {"returnByValue"_L1, true}},
                          save);
                 });
            return;
        }
        // No print frame was found: the empty result closes the dialog and reports the file as
        // lost.
        save({});
    });
}

}
