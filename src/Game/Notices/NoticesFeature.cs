using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>Letters to this one player, such as gifts and invitations, and the letter box where they wait for an answer.</summary>
public sealed class NoticesFeature : Feature
{
    public override void Begin()
    {
        _ = NotificationManager.Instance;
        _ = LetterBox.Instance;
        _ = TableLetters.Instance;
        GiftLetters.AddTo(ServerNotices.Instance);
        HurtfulLooks.AddTo(ServerNotices.Instance);
    }

    public override IEnumerable<BaseHUDButton> InLobby =>
    [
        new LetterBoxButton(static () => PopupManager.Instance.Show<MessagesPopup>())
        { Name = "LetterBoxButton", Place = HudPlace.LetterBox, Plate = Text.Key("MESSAGES"), With = { new LetterBoxCaller() } },
    ];

    public override IEnumerable<Handout> ForTheBroke => GiftLetters.Chips is > 0 and var chips
        ? [new(Text.Key("TO_THE_MESSAGES"), chips, static () => PopupManager.Instance.Show<MessagesPopup>())]
        : [];

    /// <summary>The menu leads to the letters, too, since a table has no letter box.</summary>
    public override IEnumerable<HamburgerEntry> InMenu =>
    [
        new("village/letterbox", Text.Key("MESSAGES"), static () => PopupManager.Instance.Show<MessagesPopup>())
        { Count = static () => LetterBox.Instance.Waiting, Follows = [LetterBox.Instance.Changed] },
    ];

    public override IReadOnlyList<Exhibit> Exhibits => NoticesExhibits.All;
}
