using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

public enum ImportanceLevel
{
    Low,
    High,

    /// <summary>Replaces a less important letter that is being shown.</summary>
    Urgent,
}

/// <param name="Picture">Name of the button's picture, such as "ui/btn_green_small".</param>
public sealed record NotificationButton(Text Label, string Picture, Func<Task> Press)
{
    public NotificationButton(Text label, string picture, Action press) : this(label, picture, () => Do(press)) { }

    public string Name { get; init; } = "AnswerButton";

    private static Task Do(Action press)
    {
        press();
        return Task.CompletedTask;
    }
}

/// <summary>News for the player. It is shown as a letter for some seconds, and may stay in the letter box after that.</summary>
public sealed record Notification
{
    /// <summary>Identifies the letter. Another one with the same ID is ignored.</summary>
    public required string ID { get; init; }
    public ImportanceLevel Importance { get; init; }
    public bool IsUrgent => Importance == ImportanceLevel.Urgent;

    /// <summary>Server milliseconds at which the reported event happened.</summary>
    public double FireTime { get; init; }
    public Text Title { get; init; }
    public Text Message { get; init; }

    /// <summary>Creates the letter's picture with the given width. Null for a letter without a picture.</summary>
    public Func<float, Node>? Icon { get; init; }

    /// <summary>
    /// Called when the player presses the letter, to open what the letter is about. If this is null and the letter <see cref="CanWait"/>, a
    /// press on a new letter opens the letter box.
    /// </summary>
    public Action? Action { get; init; }
    public IReadOnlyList<NotificationButton> Buttons { get; init; } = [];

    /// <summary>A button that doesn't answer the letter, so that the letter can still be deleted. Null for none.</summary>
    public NotificationButton? Extra { get; init; }

    /// <summary>
    /// Takes the letter's gift, which works only once. The task returns null if the gift can't be taken. The function itself is null for a
    /// letter without a gift.
    /// </summary>
    public Func<Task<Reward?>>? Gift { get; init; }

    public int ButtonCount => Buttons.Count + (Gift is null ? 0 : 1) + (Extra is null ? 0 : 1);

    /// <summary>Seconds for which the letter is shown.</summary>
    public float DisplayTime { get; init; } = 7;

    /// <summary>
    /// Server milliseconds from which on the letter is worthless. It is then removed, even if it hasn't been shown. By default, that never
    /// happens.
    /// </summary>
    public double EndTime { get; init; } = double.PositiveInfinity;

    /// <summary>Seconds for which the letter is shown if it appears now. Not positive if it is too late for that.</summary>
    public float TimeLeft => (float)Math.Min(DisplayTime, (EndTime - TimeManager.Instance.ServerTime) / 1000);

    /// <summary>
    /// Whether the letter soon becomes worthless, such as an invitation to a table. It is deleted after it was shown, unless it is also in the
    /// letter box. It stays there until the feature that has sent it removes it.
    /// </summary>
    public bool IsFleeting { get; init; }

    /// <summary>
    /// Whether the letter stays in the letter box, usually until the player has answered or deleted it. Letters that the game writes itself
    /// don't outlast the next log-in, unless the game then writes them again.
    /// </summary>
    public bool IsInBox { get; init; }

    /// <summary>Whether the player can read the letter in the letter box at any time, so that it isn't urgent to show it.</summary>
    public bool CanWait => IsInBox && !IsFleeting;

    /// <summary>Whether the letter isn't shown at a table, since it is about something in the village that the player can look at later.</summary>
    public bool WaitsForLobby { get; init; }

    /// <summary>Called when the player deletes the letter from the letter box, and when the letter is deleted because it is outdated.</summary>
    public Action? PutAway { get; init; }

    /// <summary>Called when the letter has been shown.</summary>
    public Action? WhenGone { get; init; }

    /// <summary>
    /// Called every second, and in each frame in which the letter is the next one to be shown. If it returns false, the news is outdated, and
    /// the letter is removed.
    /// </summary>
    public Func<bool>? IsTrue { get; init; }

    public bool Shown { get; set; }

    /// <summary>Whether the letter has been interrupted before, by a showdown for example.</summary>
    public bool WasInterrupted { get; set; }

    /// <summary>Returns an <see cref="Icon"/> with a tick, for a letter about something that the player has completed.</summary>
    public static Func<float, Node> Ticked(string picture) => size => new Image(picture, size)
    {
        Content = { new Image("ui/tick_on", size * 0.4f) { Position = new Vector2(0.32f, -0.3f) * size } },
    };
}
