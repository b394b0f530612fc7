using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leagues;

public sealed record LeagueChangedOverlay(LeagueUpdateData Update) : IPopupArguments<LeagueChangedOverlayPopup>;

/// <summary>Tells players at a table that their rank has changed: a banner passes by while the game goes on.</summary>
public sealed class LeagueChangedOverlayPopup : BasePopup<LeagueChangedOverlay>
{
    private const float SLIDE_SECONDS = 0.4f, LEAVES_AFTER = 1.9f, FADE_SECONDS = 0.15f;

    /// <summary>Seconds after which the title and the name of the new rank appear on the banner.</summary>
    private const float TITLE_AFTER = 0.33f, NAME_AFTER = 0.5f;

    private Node? m_Cloth;
    private ImageLeagueView? m_Shield;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0;

    protected override Node Build()
    {
        var update = Arguments.Update;
        var shield = m_Shield = new ImageLeagueView(170) { Position = new Vector2(-160, 8) };
        shield.SetLeague(update.Before);
        m_Cloth = new Node
        {
            Content =
            {
                new Frame("fx/banner") { Size = new Vector2(RewardBanner.WIDTH_OVER_HAND, 360), Y = -10 },
                new Image("fx/rays", 290) { Position = shield.Position, Light = true, Alpha = 0.5f, Active = update.Promoted },
                shield,
                new Image("icons/arrow_right", 60)
                { Name = "Arrow", Position = shield.Position + new Vector2(68, 66), Rotation = update.Promoted ? 90 : -90, Tint = ColourOf(update) },
                new Label(TitleOf(update), TextLook.Title, 36) { Name = "Title", Position = new Vector2(80, 52), MaxWidth = 300 },
                new Label(NameOf(update), TextLook.Hero, 66) { Name = "League", Position = new Vector2(80, -26), MaxWidth = 300 },
            },
        };
        return new Node { Stretch = 0, MeetsPointer = false, Content = { m_Cloth } };
    }

    /// <summary>Returns a light green for a rise, and a light red for a fall.</summary>
    internal static string ColourOf(LeagueUpdateData update) => update.Promoted ? "#99FF46" : "#FF8A84";

    internal static Text TitleOf(LeagueUpdateData update) => Text.MarkedBy(() => $"<color={ColourOf(update)}>{Text.Key(update switch
    {
        { BecameRanked: true } => LeagueManager.Instance.Data.HasFallen ? "RANK_IS_BACK" : "PLACED_IN",
        { BecameUnranked: true } => "FOR_NOW",
        { Promoted: true } => "PROMOTED_TO",
        _ => "DEMOTED_TO",
    })}</color>");

    internal static Text NameOf(LeagueUpdateData update) => update.Now.IsUnranked || LeagueManager.Instance.Data.Find(update.Now) is not { } league
        ? Text.Key("LEAGUES_UNRANKED") : LeagueLook.InColour(league, LeagueLook.RankName(league));

    protected override void Arrange()
    {
        if (m_Cloth is not null) RewardBanner.PlaceOverHand(m_Cloth, Extent);
    }

    protected override void OnAppeared()
    {
        if (m_Cloth is not { } cloth) return;
        var away = Stage.Current.Screen.Canvas.X;
        (cloth.X, cloth.Alpha) = (-away, 0);
        cloth.TweenAlpha(1, FADE_SECONDS, Ease.Linear);
        LeagueChangedPopup.Pop(cloth.Find("Title"), SLIDE_SECONDS, TITLE_AFTER);
        LeagueChangedPopup.Pop(cloth.Find("League"), SLIDE_SECONDS, NAME_AFTER);
        cloth.TweenX(0, SLIDE_SECONDS, Ease.OutCirc).OnComplete(() => m_Shield?.TurnTo(Arguments.Update.Now));
        cloth.TweenX(away, SLIDE_SECONDS, Ease.InCirc).Delay(LEAVES_AFTER).OnComplete(Hide);
    }
}
