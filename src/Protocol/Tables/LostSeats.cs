namespace Quillfern.Protocol.Tables;

/// <summary>What has become of a seat whose player was gone for too long, as the keys of what he is told.</summary>
public static class LostSeats
{
    public const string AWAY = "kicked_for_inactive";

    /// <summary>A bet of his was lost meanwhile.</summary>
    public const string WITH_BET = "kicked_for_inactive_with_bet";

    /// <summary>It was a lesson, which costs nothing.</summary>
    public const string LESSON = "INACTIVE_IN_TUTORIAL_MESSAGE";
}
