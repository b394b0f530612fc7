using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Notices;

public enum ImportanceLevel
{
    Low,
    High,

    /// <summary>Takes the place of what is being shown.</summary>
    Urgent,
}

/// <param name="Picture">Such as "ui/btn_green_small".</param>
public sealed record NotificationButton(Text Label, string Picture, Func<Task> Press);

/// <summary>Something that the player is told in passing, by a letter that goes again, and that may lie in his letter box afterwards.</summary>
public sealed record Notification
{
    /// <summary>Of two letters with the same ID only the first counts.</summary>
    public required string ID { get; init; }
    public ImportanceLevel Importance { get; init; }

    /// <summary>When what the letter tells has happened, in server milliseconds.</summary>
    public double FireTime { get; init; }
    public Text Title { get; init; }
    public Text Message { get; init; }

    /// <summary>Makes the letter's picture, so many units wide. Without one the words begin at the left.</summary>
    public Func<float, Node>? Icon { get; init; }

    /// <summary>What a press on the letter opens, where it hangs and in the box.</summary>
    public Action? Action { get; init; }
    public IReadOnlyList<NotificationButton> Buttons { get; init; } = [];

    /// <summary>Takes what the letter brings, once. Null when that can't be had any more.</summary>
    public Func<Task<Reward?>>? Gift { get; init; }

    public int Answers => Buttons.Count + (Gift is null ? 0 : 1);

    /// <summary>Seconds for which it is shown.</summary>
    public float DisplayTime { get; init; } = 7;

    /// <summary>Of no use any more when it has been shown, such as a call to a table.</summary>
    public bool IsFleeting { get; init; }

    /// <summary>Lies in the letter box until the player has dealt with it.</summary>
    public bool IsInBox { get; init; }

    /// <summary>Called when the player puts it away there.</summary>
    public Action? PutAway { get; init; }

    /// <summary>Called when the letter has been on the screen.</summary>
    public Action? WhenGone { get; init; }

    /// <summary>Wants something of the player. What waits for the player at the beginning of a day comes after the first table.</summary>
    public bool Asks { get; init; }

    /// <summary>Asked before the letter is shown: what has waited may be past, and isn't told then.</summary>
    public Func<bool>? IsTrue { get; init; }

    public bool Shown { get; set; }
}
