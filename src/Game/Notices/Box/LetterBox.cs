using System.Globalization;
using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Notices;

/// <summary>The letters that stay after they have been shown, usually until the player has answered or deleted them.</summary>
public sealed class LetterBox : PlayerManager<LetterBox>
{
    private const string SEEN = "letters_seen_until";

    private double? m_SeenUntil;

    /// <summary>Server milliseconds of the newest letter that the player has seen here.</summary>
    public double SeenUntil
    {
        get => m_SeenUntil ??= double.TryParse(SaveAndLoadProxy.Instance.Load(SEEN), CultureInfo.InvariantCulture, out var seen) ? seen : double.MinValue;
        internal set
        {
            m_SeenUntil = value;
            SaveAndLoadProxy.Instance.Save(SEEN, value.ToString(CultureInfo.InvariantCulture));
        }
    }

    /// <summary>The newest letter comes first.</summary>
    public IReadOnlyList<Notification> Letters =>
        [.. NotificationManager.Instance.GetNotifications().Where(static letter => letter.IsInBox).OrderByDescending(static letter => letter.FireTime)];

    public int NewLetters => Letters.Count(letter => letter.FireTime > SeenUntil);

    /// <summary>Number of letters that the player hasn't seen, or whose gift they haven't taken.</summary>
    public int Waiting => Letters.Count(letter => letter.Gift is not null || letter.FireTime > SeenUntil);

    /// <summary>Raised when letters have arrived, have appeared on the screen, have been removed or have been seen here.</summary>
    public readonly Event Changed = new();

    public void MarkAsSeen()
    {
        if (NewLetters == 0) return;
        SeenUntil = Letters[0].FireTime;
        Changed.Raise();
    }

    protected override void OnCreate()
    {
        Hear(NotificationManager.Instance.Changed, Changed.Raise);
    }
}
