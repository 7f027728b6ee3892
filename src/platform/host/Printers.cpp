/*
 * Lists the print queues of CUPS, reads what one of them can do and sends it PDF jobs. The library
 * is opened at run time and called through a table of looked-up functions; each question makes a
 * Connection of its own, which frees what it got when it goes out of scope. The list of printers
 * is fetched by a detached worker for which callers wait briefly, while options are asked for on
 * the caller's thread and kept by printer. A job needs its steps in order: create it, start the
 * document, write, finish; once it exists, a failure cancels it.
 */
#include "platform/host/Printers.h"

#include <dlfcn.h>
#include <unistd.h>

#include <chrono>
#include <condition_variable>
#include <cstring>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include <cups/cups.h>

namespace platform::host
{

namespace
{

// The spooler's library brings 25 others along, so it is opened when somebody asks for printers; it may be missing.
struct Library {
    // Has to stay the first member: the pointers below are initialised after it, in the order of
    // declaration, and each looks itself up in it.
    void* handle = dlopen("libcups.so.2", RTLD_NOW | RTLD_LOCAL);
    template <class Function>
    Function* Find(const char* name) const
    {
        // Null without the library, and also for a name that the library found doesn't have.
        return handle ? reinterpret_cast<Function*>(dlsym(handle, name)) : nullptr;
    }
// Each member takes its type from the header's declaration, so calls are checked by the compiler
// though nothing is linked.
#define PLATFORM_CUPS(name) decltype(::name)* name = Find<decltype(::name)>(#name)
    PLATFORM_CUPS(cupsServer);
    PLATFORM_CUPS(ippPort);
    PLATFORM_CUPS(cupsEncryption);
    PLATFORM_CUPS(httpConnect2);
    PLATFORM_CUPS(httpSetTimeout);
    PLATFORM_CUPS(httpClose);
    PLATFORM_CUPS(cupsGetDests2);
    PLATFORM_CUPS(cupsFreeDests);
    PLATFORM_CUPS(cupsGetDest);
    PLATFORM_CUPS(cupsGetOption);
    PLATFORM_CUPS(cupsAddOption);
    PLATFORM_CUPS(cupsFreeOptions);
    PLATFORM_CUPS(cupsCopyDestInfo);
    PLATFORM_CUPS(cupsFreeDestInfo);
    PLATFORM_CUPS(cupsFindDestSupported);
    PLATFORM_CUPS(cupsFindDestDefault);
    PLATFORM_CUPS(cupsGetDestMediaByName);
    PLATFORM_CUPS(cupsCreateDestJob);
    PLATFORM_CUPS(cupsStartDestDocument);
    PLATFORM_CUPS(cupsWriteRequestData);
    PLATFORM_CUPS(cupsFinishDestDocument);
    PLATFORM_CUPS(cupsCancelDestJob);
    PLATFORM_CUPS(cupsLastErrorString);
    PLATFORM_CUPS(pwgMediaForPWG);
    PLATFORM_CUPS(ippGetCount);
    PLATFORM_CUPS(ippGetString);
    PLATFORM_CUPS(ippGetRange);
    PLATFORM_CUPS(ippGetValueTag);
#undef PLATFORM_CUPS
};

// Opened by the first call, which may come from several threads at once. It is never deleted, so a
// worker that outlasts main still finds its functions.
const Library& Cups()
{
    static const auto* library = new Library;
    return *library;
}

// A conversation with the spooler, and with one printer of it. A server that takes the connection and stays silent is
// given up.
class Connection
{
public:
    Connection()
    {
        const Library& cups = Cups();
        // http stays null then, which callers treat like a spooler that doesn't answer.
        if (!cups.handle || !cups.pwgMediaForPWG)
            return;
        // Either family of addresses will do; the connection is blocking and has 1000 milliseconds
        // to come about.
        http = cups.httpConnect2(cups.cupsServer(), cups.ippPort(), nullptr, AF_UNSPEC, cups.cupsEncryption(), 1, 1000,
                                 nullptr);
        // After 3 seconds of silence the library asks this function whether to go on waiting; 0
        // means no.
        if (http)
            cups.httpSetTimeout(
                http, 3, [](http_t*, void*) { return 0; }, nullptr);
    }
    // The pointers are filled in order, each needing the one before: http, dest, info. Who finds
    // info set may use all three.
    explicit Connection(const std::string& printer) : Connection()
    {
        if (!http)
            return;
        // Asking for one printer by name would open a connection without a limit of time when this one fails.
        m_count = Cups().cupsGetDests2(http, &m_dests);
        // Points into m_dests, so it is valid as long as that array and isn't freed by itself.
        dest = Cups().cupsGetDest(printer.c_str(), nullptr, m_count, m_dests);
        if (dest)
            info = Cups().cupsCopyDestInfo(http, dest);
    }
    ~Connection()
    {
        if (info)
            Cups().cupsFreeDestInfo(info);
        if (m_dests)
            Cups().cupsFreeDests(m_count, m_dests);
        if (http)
            Cups().httpClose(http);
    }
    // A copy would free and close everything a second time.
    Connection(const Connection&) = delete;

    http_t* http = nullptr;
    cups_dest_t* dest = nullptr;
    cups_dinfo_t* info = nullptr;

private:
    cups_dest_t* m_dests = nullptr;
    int m_count = 0;
};

// Blocks while the spooler answers, which is why it runs on the worker of FindSpoolerPrinters.
std::vector<SpoolerPrinter> AskForPrinters()
{
    Connection connection;
    if (!connection.http)
        return {};
    const Library& cups = Cups();
    cups_dest_t* dests = nullptr;
    int count = cups.cupsGetDests2(connection.http, &dests);
    std::vector<SpoolerPrinter> printers;
    for (int i = 0; i < count; ++i) {
        const cups_dest_t& dest = dests[i];
        // A missing option becomes an empty string. Thus a printer without a state is neither
        // stopped nor printing, and one that doesn't say whether it accepts jobs counts as
        // accepting.
        auto option = [&](const char* name) {
            const char* value = cups.cupsGetOption(name, dest.num_options, dest.options);
            return std::string(value ? value : "");
        };
        if (dest.instance) // the same printer with other settings
            continue;
        SpoolerPrinter printer;
        printer.name = dest.name;
        printer.isDefault = dest.is_default;
        printer.description = option("printer-info");
        printer.location = option("printer-location");
        printer.model = option("printer-make-and-model");
        printer.address = option("device-uri");
        // States of IPP: 3 is idle, 4 processing, 5 stopped.
        printer.isStopped = option("printer-state") == "5";
        printer.isPrinting = option("printer-state") == "4";
        printer.isAccepting = option("printer-is-accepting-jobs") != "false";
        printer.reasons = option("printer-state-reasons");
        // A decimal number made of bits; an empty string gives 0, neither remote nor a fax.
        auto type = unsigned(std::strtoul(option("printer-type").c_str(), nullptr, 10));
        printer.isRemote = type & CUPS_PRINTER_REMOTE;
        printer.isFax = type & CUPS_PRINTER_FAX;
        printers.push_back(std::move(printer));
    }
    cups.cupsFreeDests(count, dests);
    return printers;
}

}

// Answers with the list at hand, which may be old, or empty before the first answer. If the
// spooler takes 4 seconds, the first caller leaves after 1.5, those after it at once, and from the
// fourth second on the new list is there.
std::vector<SpoolerPrinter> FindSpoolerPrinters()
{
    using Clock = std::chrono::steady_clock;
    struct Answer {
        std::mutex lock;
        std::condition_variable arrived;
        std::vector<SpoolerPrinter> printers;
        Clock::time_point time{};
        bool isAsking = false;
        bool isSlow = false; // somebody has waited for it already
    };
    static auto* answer = new Answer; // a late worker may still write there when the program ends
    std::unique_lock lock(answer->lock);
    // At most one worker runs at a time. The age counts from the arrival of the last answer; the
    // zero time means that there was none.
    if (!answer->isAsking &&
        (answer->time == Clock::time_point{} || Clock::now() - answer->time > std::chrono::seconds(5))) {
        answer->isAsking = true;
        std::thread([] {
            // Asked without the lock, so that callers can give up waiting meanwhile.
            auto printers = AskForPrinters();
            std::lock_guard done(answer->lock);
            answer->printers = std::move(printers);
            answer->time = Clock::now();
            answer->isAsking = answer->isSlow = false;
            answer->arrived.notify_all();
        }).detach();
    }
    // Whoever is slower shows up the next time.
    const auto patience = std::chrono::milliseconds(answer->isSlow ? 0 : 1500);
    // The condition is looked at before any waiting, so a fresh list is returned without delay.
    answer->isSlow = !answer->arrived.wait_for(lock, patience, [] { return !answer->isAsking; });
    return answer->printers;
}

// The lock is held while the printer is asked, so a second caller finds the answer instead of
// asking again. Answers are kept until the program ends, failures for 5 seconds.
SpoolerOptions FindSpoolerOptions(const std::string& printer)
{
    static std::mutex lock;
    using Clock = std::chrono::steady_clock;
    static std::map<std::string, SpoolerOptions> known;
    static std::map<std::string, Clock::time_point> silent; // since when; asking takes seconds
    std::lock_guard guard(lock);
    if (auto at = known.find(printer); at != known.end())
        return at->second;
    if (auto at = silent.find(printer); at != silent.end() && Clock::now() - at->second < std::chrono::seconds(5))
        return {};
    Connection connection(printer);
    if (!connection.info) {
        silent[printer] = Clock::now();
        return {};
    }
    const Library& cups = Cups();
    auto supported = [&](const char* option) {
        return cups.cupsFindDestSupported(connection.http, connection.dest, connection.info, option);
    };
    auto forEach = [&](const char* option, auto take) {
        ipp_attribute_t* values = supported(option);
        for (int i = 0; values && i < cups.ippGetCount(values); ++i)
            if (const char* value = cups.ippGetString(values, i, nullptr))
                take(value);
    };
    SpoolerOptions options;
    forEach(CUPS_MEDIA, [&](const char* media) {
        // The size follows from the name: iso_a4_210x297mm gives 21000 by 29700. Names such as
        // custom_min and custom_max are bounds for free sizes, not sheets.
        pwg_media_t* size = cups.pwgMediaForPWG(media);
        if (!size || std::strncmp(media, "custom_", 7) == 0)
            return;
        SpoolerPaper paper{media, size->width, size->length, {}};
        cups_size_t exact{};
        // Margins are widths from each edge, put in the order of a RECT. They stay 0 if the
        // spooler doesn't know the medium.
        if (cups.cupsGetDestMediaByName(connection.http, connection.dest, connection.info, media, 0, &exact))
            paper.margins = {exact.left, exact.top, exact.right, exact.bottom};
        options.papers.push_back(std::move(paper));
    });
    if (ipp_attribute_t* media =
            cups.cupsFindDestDefault(connection.http, connection.dest, connection.info, CUPS_MEDIA))
        if (const char* name = cups.ippGetString(media, 0, nullptr))
            options.defaultMedia = name;
    forEach(CUPS_MEDIA_SOURCE, [&](const char* tray) { options.trays.emplace_back(tray); });
    // Nine letters match both two-sided-long-edge and two-sided-short-edge.
    forEach(CUPS_SIDES, [&](const char* sides) { options.hasDuplex |= std::strncmp(sides, "two-sided", 9) == 0; });
    // A printer that lists no modes keeps the default, colour; one that does must name it.
    if (supported(CUPS_PRINT_COLOR_MODE)) {
        options.hasColor = false;
        forEach(CUPS_PRINT_COLOR_MODE, [&](const char* mode) { options.hasColor |= std::strcmp(mode, "color") == 0; });
    }
    options.maxCopies = 999;
    // The lower bound is the return value, the upper one is written: 1 to 99 leaves 99. Anything
    // but a range leaves 999.
    if (ipp_attribute_t* copies = supported(CUPS_COPIES); copies && cups.ippGetValueTag(copies) == IPP_TAG_RANGE)
        cups.ippGetRange(copies, 0, &options.maxCopies);
    return known.emplace(printer, std::move(options)).first->second;
}

std::optional<std::string> SendToSpooler(const std::string& printer, const SpoolerJob& job, int document)
{
    const Library& cups = Cups();
    Connection connection(printer);
    // An empty string still means failure; success is nullopt.
    auto failure = [&] {
        const char* text = cups.handle ? cups.cupsLastErrorString() : nullptr;
        const bool isSilence = !text || std::strcmp(text, std::strerror(0)) == 0; // "Success"
        return std::string(isSilence ? "" : text);
    };
    if (!connection.info)
        return failure();
    cups_option_t* options = nullptr;
    int count = 0, id = 0;
    // Adding may move the array, so pointer and count are both carried on.
    for (const auto& [name, value] : job.options)
        count = cups.cupsAddOption(name.c_str(), value.c_str(), count, &options);
    // The statuses up to this one are successes, with options replaced or in conflict at worst.
    bool isCreated = cups.cupsCreateDestJob(connection.http, connection.dest, connection.info, &id, job.title.c_str(),
                                            count, options) <= IPP_STATUS_OK_CONFLICTING;
    cups.cupsFreeOptions(count, options);
    if (!isCreated)
        return failure();
    bool isSent = cups.cupsStartDestDocument(connection.http, connection.dest, connection.info, id, job.title.c_str(),
                                             CUPS_FORMAT_PDF, 0, nullptr, 1) == HTTP_STATUS_CONTINUE;
    std::string block(1 << 16, '\0');
    // pread keeps to this place, wherever the file's own position is, and doesn't move that.
    // 100000 bytes go as 65536 and 34464; the next read gives 0 and ends the loop.
    off_t place = 0;
    while (isSent) {
        ssize_t size = pread(document, block.data(), block.size(), place);
        if (size <= 0) {
            isSent = size == 0;
            break;
        }
        isSent = cups.cupsWriteRequestData(connection.http, block.data(), size_t(size)) == HTTP_STATUS_CONTINUE;
        place += size;
    }
    if (isSent &&
        cups.cupsFinishDestDocument(connection.http, connection.dest, connection.info) <= IPP_STATUS_OK_CONFLICTING)
        return std::nullopt;
    // Fetched before cancelling, which would put its own result in place of the error.
    std::string text = failure();
    cups.cupsCancelDestJob(connection.http, connection.dest, id);
    return text;
}

}
