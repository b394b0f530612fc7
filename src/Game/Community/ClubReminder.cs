using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Community;

/// <summary>
/// Lets a button suggest joining a club to a player who has none but could join one. This happens once after each start, when no rewards for
/// missions are waiting.
/// </summary>
/// <param name="height">The height of the speech balloon's tail, counted from the middle of the button.</param>
/// <param name="maxWidth">The greatest width of the text.</param>
internal sealed class ClubReminder(float height, float maxWidth = TipBalloon.WIDEST) : Component
{
    /// <summary>Whether the balloon would cover something in tall windows. There, it waits for another button.</summary>
    public bool NeedsWideWindow { get; init; }

    protected override void OnStart()
    {
        var manager = CommunityManager.Instance;
        if (!CommunityManager.CanJoinOrCreateCommunity || manager.CommunityID > 0 || MissionCollectionManager.Instance.Claimables > 0
            || !manager.IsReminderDue)
            return;
        var balloon = new TipBalloon { Y = height, MaxWidth = maxWidth, Layer = UiLayers.Hud };
        Node.Add(balloon);
        balloon.Remind(
            Text.Key("JOIN_A_COMMUNITY_NOW"),
            isTrue: () => manager.CommunityID <= 0 && !(NeedsWideWindow && WindowShape.IsTall),
            said: manager.RecordReminder);
    }
}
