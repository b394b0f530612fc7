using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>
/// A note on the board with a mission, its rewards and its progress. When the mission is done, the note gets a button to claim it, and then
/// a tick. Missions for watching an advert have a button for that instead.
/// </summary>
internal sealed class MissionListItemView : Node
{
    private const float ICON = 54, AIR = 12, RIM = 8, AMOUNT_GAP = 6;
    private const float COMPLETED_MISSION_ALPHA = 0.62f;

    /// <summary>The size of the sparks on a note, compared with those around a large reward.</summary>
    private const float GLITTER = 0.55f;

    private readonly MissionController m_List;
    private readonly NoteShape m_Shape;
    private readonly Vector2[] m_Places;
    private readonly Frame m_Paper = new("ui/frame_sheet") { Stretch = 0 };
    private readonly Node m_Rewards = new(), m_Tick, m_Play = new(), m_Way = new(), m_Sum = new(), m_Glitter;
    private readonly Label m_Title;
    private readonly Label? m_Info;
    private readonly ProgressBar m_Bar;
    private readonly Button m_Claim, m_Watch;

    public MissionListItemView(MissionController list, Mission mission, NoteShape shape)
    {
        (m_List, Mission, m_Shape, Size, Name) = (list, mission, shape, shape.Size, mission.Title);
        m_Bar = new ProgressBar(shape.Bar.Size.X, shape.Bar.Size.Y) { Position = shape.Bar.Place, IsShort = true };
        m_Claim = new Button("ui/btn_orange_small", Text.Key("MISSION_CLAIM"), () => MissionClaims.Instance.Claim(Mission), shape.Button.Type)
        { Name = "ClaimButton", Size = shape.Button.Size, Position = shape.Button.Place };
        m_Watch = new Button("ui/btn_blue_small", Text.Key("WATCH"), () => MissionClaims.Instance.Watch(Mission), shape.Button.Type)
        { Name = "WatchButton", Size = shape.Button.Size, Position = shape.Button.Place };
        m_Tick = new Node
        {
            Position = shape.Tick,
            Content = { new Image("ui/tick_on", 46), new Label(Text.Key("COMPLETED"), TextLook.DarkBold, 28)
            { Pivot = Anchors.Left, X = 34, MaxWidth = 170 } },
        };
        Add(m_Paper);
        if (shape.HasNumber) Add(new Label($"#{mission.ManiaID}", TextLook.Title, 40) { X = -286 });
        if (shape.Icon is { } icon) Add(new Image(mission.Icon) { Size = new Vector2(icon.Size), X = icon.X });
        Add(m_Title = new Label(mission.TitleText, TextLook.DarkBold, shape.Title.Type)
        {
            Pivot = Anchors.Left,
            Position = shape.Title.Place,
            Size = shape.Title.Size,
            Wraps = true,
            LineHeight = 1.05f,
        });
        if (shape.Info is { } info)
            Add(m_Info = new Label(mission.DescriptionText, TextLook.Faint, 22)
            {
                Pivot = Anchors.Left,
                Position = info.Place,
                Wraps = true,
                PrefersOneLine = true,
                LineHeight = 1.05f,
                MaxWidth = info.Width,
            });
        m_Places = mission.Rewards.Count > shape.Rewards.Length && shape.MoreRewards is { } more ? more : shape.Rewards;
        foreach (var reward in mission.Rewards.OrderBy(MissionLook.OrderOf).Take(m_Places.Length))
            m_Rewards.Add(Entry(reward, MissionRewards.IsPoints(reward.Type) ? list.PointsIcon : MissionLook.IconOf(reward)));
        m_Play.Add(m_Way);
        LayWay();
        if (shape.Tables is { } tables)
            m_Play.Add(new RoundButton("ui/btn_round_blue", "icons/info", () => TablesAsked.Raise(this), 58) { Name = "TablesButton", Position = tables });
        if (shape.Sum is { } sum)
            m_Sum.Add(new Label(ProgressBar.TextOf(mission.Target, mission.Target, isShort: true), TextLook.Faint, 24) { Pivot = Anchors.Left, Position = sum });
        m_Glitter = new Node { Stretch = 0, Content = { Glitter(Anchors.Left), Glitter(Anchors.Right) } };
        Add(m_Sum, m_Rewards, m_Bar, m_Play, m_Claim, m_Watch, m_Tick, Pin(Anchors.TopLeft, 8), Pin(Anchors.TopRight, -4), m_Glitter);
        m_Bar.SetProgress(mission.Progress, mission.Target);
        Show(isFirst: false);
    }

    public Mission Mission { get; }

    /// <summary>Raised when the player asks what the mission is about, and at which tables it advances.</summary>
    public event Action<MissionListItemView>? TablesAsked;

    /// <summary>Whether the note is highlighted.</summary>
    public bool IsLit { set => m_Paper.Picture = Stage.Current.Host.Pictures[value ? "ui/frame_lit" : "ui/frame_sheet"]; }

    /// <summary>The icons from which the rewards fly.</summary>
    public IEnumerable<Node> RewardIcons => m_Rewards.Children;

    /// <param name="isFirst">Whether this is the uppermost mission that can be claimed. Its button stands out.</param>
    public void Show(bool isFirst)
    {
        var isClaimable = Mission.IsClaimable;
        m_Watch.Active = Mission is { IsAdvert: true, IsClaimed: false };
        var hasButton = isClaimable || m_Watch.Active;
        (m_Bar.Active, m_Play.Active, m_Claim.Active, m_Sum.Active, m_Tick.Active) = (
            !Mission.IsDone && !m_Watch.Active,
            !Mission.IsDone && !m_Watch.Active && !m_List.HasEnded,
            isClaimable,
            isClaimable,
            Mission.IsClaimed);
        (m_Glitter.Active, m_Rewards.Active) = (isClaimable, !Mission.IsClaimed);
        // On the page of a mania, the lit note is the selected one.
        if (!m_Shape.HasNumber) IsLit = isClaimable;
        Alpha = Mission.IsClaimed ? COMPLETED_MISSION_ALPHA : 1;
        if (m_Claim.IsArmed != isFirst || isClaimable) m_Claim.Paint(isFirst ? "ui/btn_orange_small" : "ui/btn_green_small");
        m_Claim.IsArmed = isFirst;
        m_Title.Width = hasButton
            ? Math.Min(m_Shape.Title.Size.X, m_Shape.Button.Place.X - m_Shape.Button.Size.X / 2 - AIR - m_Shape.Title.Place.X)
            : m_Shape.Title.Size.X;
        var below = Mission.IsDone || hasButton ? m_Shape.RewardsBesideButton : null;
        m_Info?.Active = below is null;
        // Between the note's edge and the rewards below the title is room for one line, or for two small ones.
        m_Title.PrefersOneLine = m_Shape.RewardsBesideButton is not null;
        var (top, bottom) = (Size.Y / 2 - RIM, (below?[0].Y ?? 0) + ICON / 2);
        (m_Title.Y, m_Title.Height) = below is null ? (m_Shape.Title.Place.Y, m_Shape.Title.Size.Y) : ((top + bottom) / 2, top - bottom);
        var places = (hasButton ? below : null) ?? m_Places;
        for (var i = 0; i < m_Rewards.Children.Count; i++) m_Rewards.Children[i].Position = places[i];
        if (!m_Shape.HasAmountBelow && m_Rewards.Children.Count > 0) MakeRoom(places);
    }

    /// <summary>Moves the first reward, which can be a large amount of chips, to the left if its amount would reach the next reward or the edge.</summary>
    private void MakeRoom(Vector2[] places)
    {
        var (first, isBesideNext) = (m_Rewards.Children[0], m_Rewards.Children.Count > 1 && places[1].X > places[0].X);
        var room = (isBesideNext ? places[1].X - places[0].X - ICON : ICON - AMOUNT_GAP) - AMOUNT_GAP;
        first.X -= Math.Max(0, ((Label)first.Children[1]).PreferredSize.X - room);
    }

    public void Advance(long before)
    {
        if (!Mission.IsDone) m_Bar.SetProgress(before, Mission.Progress, Mission.Target);
    }

    /// <summary>Updates the play button whenever a table opens or closes, since the number of open tables is limited.</summary>
    protected override void OnEnable()
    {
        HearAny(GamesControllerEvents.OnGameStarted, LayWay);
        HearAny(GamesControllerEvents.OnGameRemoved, LayWay);
    }

    private void LayWay()
    {
        if (m_Shape.Play is not { } play) return;
        foreach (var before in m_Way.Children.ToArray())
        {
            before.Active = false;
            before.Destroy();
        }
        m_Way.Add(m_List.WayTo(Mission) is { Closed: { } why }
            ? Closed(why, play.Place) : new DestinationButton("ui/btn_naked_small", Text.Key("MISSION_PLAY"), () => m_List.WayTo(Mission), 27)
            {
                Name = "PlayMissionButton",
                Position = play.Place,
                Size = play.Size,
                Leave = PopupManager.Instance.Hide<MissionCollectionPopup>,
            });
    }

    /// <summary>Says why the mission can't be played now. The text is small, since many notes may show it at once.</summary>
    private static Node Closed(Text why, Vector2 place) => new()
    {
        Name = "WhyClosed",
        Position = place,
        Content =
        {
            new Image("icons/lock", 34) { Y = 24 },
            new Label(why, TextLook.Faint, 20) { Y = -18, Size = new Vector2(150, 48), Wraps = true, LineHeight = 1.05f },
        },
    };

    /// <summary>Lets one edge of the note glitter.</summary>
    private Node Glitter(Vector2 edge)
    {
        var sparks = Celebration.Sparks(new Vector2(60, Size.Y) / GLITTER);
        (sparks.Anchor, sparks.Pivot, sparks.Scale) = (edge, Anchors.Centre, new Vector2(GLITTER));
        return sparks;
    }

    private static Image Pin(Vector2 corner, float x) => new("ui/pin", 28) { Anchor = corner, Position = new Vector2(x, -5) };

    private Node Entry(Prize reward, string icon) => new()
    {
        Name = reward.Type,
        Content =
        {
            new Image(icon) { Size = new Vector2(ICON) },
            new Label(
                // Beside the icon is little room.
                reward.Type == Prize.ITEM ? "" : m_Shape.HasAmountBelow ? Amounts.Written(reward.Value) : Amounts.FormatNumber(reward.Value, 1_000),
                TextLook.DarkBold,
                m_Shape.HasAmountBelow ? 24 : 26)
            {
                Pivot = m_Shape.HasAmountBelow ? Anchors.Centre : Anchors.Left,
                Position = m_Shape.HasAmountBelow ? new Vector2(0, -46) : new Vector2(ICON / 2 + AMOUNT_GAP, 0),
            },
        },
    };
}
