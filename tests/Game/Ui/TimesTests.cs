using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class TimesTests : StageTest
{
    [Theory]
    [InlineData(0, "<1M", "", "0S ", "00:00:00")]
    [InlineData(30, "<1M", "30S ", "30S ", "00:00:30")]
    [InlineData(90, "1M ", "1M 30S ", "1M 30S ", "00:01:30")]
    [InlineData(3_600, "1H 0M ", "1H 0M ", "1H 0M 0S ", "01:00:00")]
    [InlineData(3_660, "1H 1M ", "1H 1M 0S ", "1H 1M 0S ", "01:01:00")]
    [InlineData(86_400, "1D 0H ", "1D 0H ", "24H 0M 0S ", "24:00:00")]
    [InlineData(90_061, "1D 1H 1M ", "1D 1H 1M 1S ", "25H 1M 1S ", "25:01:01")]
    [InlineData(183_845, "2D 3H 4M ", "2D 3H 4M 5S ", "51H 4M 5S ", "51:04:05")]
    [InlineData(360_000, "4D 4H 0M ", "4D 4H 0M ", "100H 0M 0S ", "100:00:00")]
    [InlineData(-90, "", "", "0S ", "00:00:00")]
    public void Countdowns(double seconds, string timer, string withSeconds, string withoutDays, string clock) => EveryCulture.Run(() =>
    {
        Assert.Equal(timer, Times.ShortFormatTimeForTimers(seconds));
        Assert.Equal(withSeconds, Times.ShortFormatTimeForTimersWithSeconds(seconds));
        Assert.Equal(withoutDays, Times.ShortFormatTimeForTimersWithSecondsWithoutDays(seconds));
        Assert.Equal(clock, Times.FormatTimeSeconds(seconds));
    });

    [Theory]
    [InlineData("English", "June 21, 2026", "Jun 21", "6:30\u00A0PM")]
    [InlineData("French", "21 juin 2026", "21 juin", "18:30")]
    [InlineData("German", "21. Juni 2026", "21. Juni", "18:30")]
    [InlineData("Spanish", "21 de junio de 2026", "21 de jun", "18:30")]
    [InlineData("Russian", "21 июня 2026", "21 июн.", "18:30")]
    public void Dates_and_times_follow_the_language(string language, string date, string brief, string time)
    {
        LanguageManager.Instance.UpdateLanguage(language);
        var day = new DateTime(2026, 6, 21, 18, 30, 0);
        Assert.Equal((date, $"{date}, {time}", brief),
            (Times.Date(day).Value, Times.Moment(day).Value, Times.ShortDate(day).Value));
    }

    [Theory]
    [InlineData("English", "January 1, 2027", "Friday, January 1, 2027")]
    [InlineData("French", "1er janvier 2027", "vendredi 1er janvier 2027")]
    [InlineData("Portuguese", "1º de janeiro de 2027", "sexta-feira, 1º de janeiro de 2027")]
    [InlineData("German", "1. Januar 2027", "Freitag, 1. Januar 2027")]
    public void The_first_of_a_month_has_its_own_form(string language, string date, string withWeekday)
    {
        LanguageManager.Instance.UpdateLanguage(language);
        var day = new DateTime(2027, 1, 1);
        Assert.Equal((date, withWeekday), (Times.Date(day).Value, Times.ConvertedDateTime(day, "D").Value));
    }

    [Theory]
    [InlineData(300, "05:00", "05:00")]
    [InlineData(3_599, "59:59", "59:59")]
    [InlineData(3_600, "00:00", "01:00:00")]
    [InlineData(90_000, "00:00", "01:00:00")]
    public void Clocks_without_days(double seconds, string minutes, string printed)
    {
        Assert.Equal(minutes, Times.ShortFormatTimeMinutes(seconds));
        Assert.Equal(printed, Times.PrintTimeSpan(seconds));
    }

    [Theory]
    [InlineData(9 * 60_000 + 59_000, "Just now")]
    [InlineData(-5_000, "Just now")]
    [InlineData(10 * 60_000, "10 minutes ago")]
    [InlineData(3_600_000, "an hour ago")]
    [InlineData(3_600_001, "2 hours ago")]
    [InlineData(2 * 3_600_000, "2 hours ago")]
    [InlineData(24 * 3_600_000, "a day ago")]
    [InlineData(25 * 3_600_000, "2 days ago")]
    public void The_text_for_elapsed_time_uses_the_largest_unit_and_rounds_up(double milliseconds, string text)
    {
        TimeManager.Instance.ServerTime = 1_700_000_000_000;
        Assert.Equal(text, Times.GetTimeAgoText(1_700_000_000_000 - milliseconds).Value);
    }
}
