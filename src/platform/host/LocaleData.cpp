#include "platform/host/LocaleData.h"

#include <QLocale>

namespace platform::host
{

namespace
{

std::u16string Text(const QString& text)
{
    std::u16string result = text.toStdU16String();
    // Marks of the writing direction, narrow and unbreakable blanks and the mathematical minus are typography;
    // pictures and separators are compared, searched and typed.
    std::erase_if(result, [](char16_t letter) { return letter == 0x200E || letter == 0x200F || letter == 0x061C; });
    for (char16_t& letter : result) {
        if (letter == 0x202F || letter == 0x00A0 || letter == 0x2009)
            letter = u' ';
        else if (letter == 0x2212)
            letter = u'-';
    }
    return result;
}

std::u16string Replace(std::u16string text, std::u16string_view from, std::u16string_view to)
{
    for (size_t at = 0; (at = text.find(from, at)) != std::u16string::npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

// Years are written in full in short dates too.
std::u16string ShortDate(const QLocale& locale)
{
    std::u16string picture = Text(locale.dateFormat(QLocale::ShortFormat));
    return picture.find(u"yyyy") == std::u16string::npos ? Replace(picture, u"yy", u"yyyy") : picture;
}

std::u16string TimePicture(const QLocale& locale)
{
    std::u16string picture = Text(locale.timeFormat(QLocale::ShortFormat));
    for (const char16_t* mark : {u"AP", u"Ap", u"aP", u"ap", u"A", u"a"}) {
        if (picture.find(mark) != std::u16string::npos) {
            picture = Replace(picture, mark, u"tt");
            break;
        }
    }
    size_t minutes = picture.find(u"mm");
    if (picture.find(u's') == std::u16string::npos && minutes != std::u16string::npos) {
        size_t hours = picture.find_last_of(u"hH", minutes);
        std::u16string separator =
            hours == std::u16string::npos ? u":" : picture.substr(hours + 1, minutes - hours - 1);
        picture.insert(minutes + 2, separator + u"ss");
    }
    return picture;
}

}

LocaleData LoadLocaleData(const std::u16string& name)
{
    QLocale locale = name.empty() ? QLocale::system() : QLocale(QString::fromStdU16String(name));
    if (locale.language() == QLocale::C)
        locale = QLocale(QLocale::English, QLocale::UnitedStates);
    LocaleData data;
    data.name = Text(locale.bcp47Name());
    if (data.name.find(u'-') == std::u16string::npos)
        data.name = Replace(Text(locale.name()), u"_", u"-");
    data.language = Text(QLocale::languageToString(locale.language()));
    data.country = Text(QLocale::territoryToString(locale.territory()));
    data.nativeLanguage = Text(locale.nativeLanguageName());
    data.nativeCountry = Text(locale.nativeTerritoryName());
    data.shortDate = ShortDate(locale);
    data.longDate = Text(locale.dateFormat(QLocale::LongFormat));
    data.yearMonth = u"MMMM yyyy";
    data.time = TimePicture(locale);
    data.am = Text(locale.amText());
    data.pm = Text(locale.pmText());
    for (int day = 0; day < 7; ++day) {
        data.days[size_t(day)] = Text(locale.standaloneDayName(day + 1, QLocale::LongFormat));
        data.shortDays[size_t(day)] = Text(locale.standaloneDayName(day + 1, QLocale::ShortFormat));
    }
    for (int month = 0; month < 12; ++month) {
        data.months[size_t(month)] = Text(locale.standaloneMonthName(month + 1, QLocale::LongFormat));
        data.shortMonths[size_t(month)] = Text(locale.standaloneMonthName(month + 1, QLocale::ShortFormat));
        data.monthsInDates[size_t(month)] = Text(locale.monthName(month + 1, QLocale::LongFormat));
    }
    data.decimal = Text(locale.decimalPoint());
    data.thousand = Text(locale.groupSeparator());
    data.minus = Text(locale.negativeSign());
    data.plus = Text(locale.positiveSign());
    data.list = data.decimal == u"," ? u";" : u",";
    data.currency = Text(locale.currencySymbol());
    data.firstDay = int(locale.firstDayOfWeek()) - 1;
    data.metric = locale.measurementSystem() == QLocale::MetricSystem;
    return data;
}

}
