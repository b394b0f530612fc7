using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>Makes texts about play money: its amounts, and how the purse grows.</summary>
internal static class PlayPurse
{
    /// <summary>Returns an amount as a plain number, since play money has no currency sign.</summary>
    public static string Write(int cents) => (cents / 100m).ToString("0.00", CultureInfo.InvariantCulture);

    /// <summary>Describes how the purse fills: by a little every day, up to a limit.</summary>
    public static Text Growth(this PlayMoney purse) =>
        purse.Cents >= purse.Most ? Text.Key("PLAY_MONEY_FULL") : Text.Key("PLAY_MONEY_PER_DAY", ("AMOUNT", Write(purse.PerDay)));

    /// <summary>Returns the number of days until the player can afford a price, or null if they never will.</summary>
    public static int? DaysUntil(this PlayMoney purse, int price) =>
        price > purse.Most || purse.PerDay <= 0 ? null : Math.Max(0, (price - purse.Cents + purse.PerDay - 1) / purse.PerDay);
}
