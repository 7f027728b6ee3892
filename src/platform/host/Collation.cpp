/*
 * Compares two texts by the sorting rules of the system's locale and boils the result down to -1,
 * 0 or 1.
 */
#include "platform/host/Collation.h"

#include <QCollator>

namespace platform::host
{

int Collate(std::u16string_view first, std::u16string_view second, bool ignoreCase)
{
    auto make = [](Qt::CaseSensitivity sensitivity) {
        // The bare "C" locale orders by code, which no one wants to read.
        QLocale locale = QLocale::system();
        QCollator collator(locale.language() == QLocale::C ? QLocale(QLocale::English) : locale);
        collator.setCaseSensitivity(sensitivity);
        return collator;
    };
    // Each thread builds its own pair at its first call, so no collator is shared and no lock is
    // needed.
    thread_local const QCollator exact = make(Qt::CaseSensitive);
    thread_local const QCollator caseless = make(Qt::CaseInsensitive);
    if (first == second)
        return 0;
    int order = (ignoreCase ? caseless : exact).compare(QStringView(first), QStringView(second));
    return order < 0 ? -1 : order > 0;
}

}
