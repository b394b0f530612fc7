using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>What play money is worth, in words.</summary>
internal static class PlayPurse
{
    /// <summary>A bare number: it is no currency.</summary>
    public static string Write(int cents) => (cents / 100m).ToString("0.00", CultureInfo.InvariantCulture);

    /// <summary>How the purse fills: a little every day, until it holds the most.</summary>
    public static Text Growth(this PlayMoney purse) =>
        purse.Cents >= purse.Most ? Text.Key("PLAY_MONEY_FULL") : Text.Key("PLAY_MONEY_PER_DAY", ("AMOUNT", Write(purse.PerDay)));

    /// <summary>In how many days the purse will hold a price; null when it never will.</summary>
    public static int? DaysUntil(this PlayMoney purse, int price) =>
        price > purse.Most || purse.PerDay <= 0 ? null : Math.Max(0, (price - purse.Cents + purse.PerDay - 1) / purse.PerDay);
}
