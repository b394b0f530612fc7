using System.Globalization;
using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Notices;

/// <summary>The letters that stay after they have been shown, usually until the player has answered or deleted them.</summary>
public sealed class LetterBox : PlayerManager<LetterBox>
{
    private const string SEEN = "letters_seen";

    /// <summary>
    /// The key under which earlier versions of the game have stored the time of the newest letter that the player had seen, in server
    /// milliseconds.
    /// </summary>
    private const string SEEN_UNTIL = "letters_seen_until";

    /// <summary>
    /// The times of the letters that the player has seen here. The time of the newest one wouldn't be enough: after the clock has been set
    /// back, new letters have earlier times.
    /// </summary>
    private string[]? m_Seen;

    private string[] Seen
    {
        get => m_Seen ??= SaveAndLoadProxy.Instance.Load(SEEN).Split(' ');
        set => SaveAndLoadProxy.Instance.Save(SEEN, string.Join(' ', m_Seen = value));
    }

    /// <summary>The newest letter comes first.</summary>
    public IReadOnlyList<Notification> Letters =>
        [.. NotificationManager.Instance.GetNotifications().Where(static letter => letter.IsInBox).OrderByDescending(static letter => letter.FireTime)];

    public int NewLetters => Letters.Count(IsNew);

    /// <summary>
    /// Number of letters that the player hasn't seen, or whose gift they haven't taken. The menu shows it. The letter box in the lobby has a
    /// flag for new letters, so its number only counts the gifts.
    /// </summary>
    public int Waiting => Letters.Count(letter => letter.Gift is not null || IsNew(letter));

    /// <summary>Raised when letters have arrived, have appeared on the screen, have been removed or have been seen here.</summary>
    public readonly Event Changed = new();

    /// <summary>Whether the player hasn't seen the letter here. Fleeting letters never count as new, since they appear on the screen.</summary>
    public bool IsNew(Notification letter) => !letter.IsFleeting && !Seen.Contains(TimeOf(letter))
        && !(double.TryParse(SaveAndLoadProxy.Instance.Load(SEEN_UNTIL), CultureInfo.InvariantCulture, out var until) && letter.FireTime <= until);

    public void MarkAsSeen()
    {
        if (NewLetters == 0) return;
        Seen = [.. Letters.Select(TimeOf)];
        SaveAndLoadProxy.Instance.Delete(SEEN_UNTIL);
        Changed.Raise();
    }

    protected override void OnCreate()
    {
        Hear(NotificationManager.Instance.Changed, Changed.Raise);
    }

    private static string TimeOf(Notification letter) => letter.FireTime.ToString(CultureInfo.InvariantCulture);
}
