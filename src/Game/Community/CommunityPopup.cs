using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// Shown to players without a club. One door leads to the existing clubs; behind the other one, the player can found a club.
/// </summary>
public sealed class CommunityPopup : BasePopup, IInsidePlace
{
    private const string LOCK_SEEN = "clubs_lock_seen";
    private const float BEFORE_OPEN = 0.5f, BEFORE_UNLOCKED = 2, FADE = 0.33f;

    /// <summary>Width of the pictures on both sides, and their distance from the middle.</summary>
    private const float SIDE = 250, SIDE_X = 808;

    private PopupPanel? m_Panel;
    private Node m_Doors = new();
    private Node m_Strip = new();
    private Node m_Lock = new();
    private Image m_Padlock = new();
    private Node m_Sides = new();

    public HudPlace Inside => HudPlace.Club;

    protected override Node Build() => m_Panel = new PopupPanel(Text.Key("CLUBS"), Hide)
    {
        Y = -8,
        Content =
        {
            (m_Doors = new Node
            {
                Content =
                {
                    Door(-306, "JOIN_A_COMMUNITY", "JOIN_A_CLUB_HINT",
                        new Button("ui/btn_orange", Text.Key("LOOK_AROUND"), static () => Enter(CommunitySearchCreateEditState.Search), 40)
                        { Name = "SearchClubsButton" },
                        Banner(150, -148, -8, 2, 28, 47, 68), Banner(150, 148, -8, 3, 22, 46, 66), Banner(212, 0, 16, 1, 26, 46, 64)),
                    Door(306, "CREATE_COMMUNITY", "FOUND_A_CLUB_HINT",
                        new Button("ui/btn_green", Text.Key("FOUND_ONE"), static () => Enter(CommunitySearchCreateEditState.Create), 40)
                        { Name = "FoundClubButton" },
                        new CommunityBadgeView(212) { Y = 16 }, new Image("icons/pencil", 116) { Position = new Vector2(104, -52) }),
                    (m_Lock = Lock()),
                },
            }),
            (m_Strip = new Node { Y = -320 }),
            (m_Sides = new Node()),
            new RoundButton("ui/btn_round_blue", "icons/help", static () => PopupManager.Instance.Show<CommunityTutorialPopup>(), 112)
            { Name = "ClubHelpButton", Anchor = Anchors.TopLeft, Pivot = Anchors.Centre, Position = new Vector2(22, -22) },
        },
    };

    protected override void OnShown()
    {
        AddPictures(m_Sides);
        Hear(CommunityEvents.OnCommunityApplied, ShowRequest);
        HearAny(UserEvents.OnLevelChanged, Unlock);
        if (!CommunityManager.CanJoinOrCreateCommunity) SaveAndLoadProxy.Instance.SaveBool(LOCK_SEEN, true);
        // A player who has seen the lock also sees how it opens, even if they have reached the level since.
        m_Lock.Active = SaveAndLoadProxy.Instance.LoadBool(LOCK_SEEN);
        Unlock();
        ShowRequest();
    }

    protected override void OnAppeared()
    {
        foreach (var side in m_Sides.Children) Enter(side);
    }

    /// <summary>Tall windows have no room beside the doors.</summary>
    protected override void Arrange()
    {
        base.Arrange();
        m_Sides.Active = !WindowShape.IsTall;
    }

    /// <summary>Adds the pictures that the server has chosen for both sides. Unless both can be loaded, neither is shown.</summary>
    private static async void AddPictures(Node sides)
    {
        var rules = CommunityManager.Instance.Config.Config;
        if (!DownloadManager.CanShow(rules.SideImageLeft) || !DownloadManager.CanShow(rules.SideImageRight)) return;
        var pictures = await Task.WhenAll(
            DownloadManager.Instance.GetPicture(rules.SideImageLeft), DownloadManager.Instance.GetPicture(rules.SideImageRight));
        if (sides.IsDestroyed || pictures.Contains(null)) return;
        foreach (var (picture, x) in pictures.Zip([-SIDE_X, SIDE_X]))
        {
            var side = new Image { Picture = picture, Size = new Vector2(SIDE, 0), X = x };
            sides.Add(side);
            Enter(side);
        }
    }

    private static void Enter(Node side)
    {
        (side.Alpha, side.Scale) = (0, new Vector2(0.75f));
        side.TweenAlpha(1, 0.2f, Ease.Linear).Replacing();
        side.TweenScale(1, 0.33f, Ease.OutExpo).Replacing();
    }

    private static void Enter(CommunitySearchCreateEditState state) => PopupManager.Instance.Show(new CommunityTask(state));

    private static CommunityBadgeView Banner(float width, float x, float y, int ground, int pattern, int colour, int sign) =>
        new(width, new CommunityBadge(ground, pattern, colour, sign)) { Position = new Vector2(x, y) };

    private static Frame Door(float x, string title, string hint, Button button, params ReadOnlySpan<Node> banners)
    {
        (button.Size, button.Y) = (new Vector2(400, 104), -212);
        var wall = new Frame("ui/frame_felt")
        {
            Size = new Vector2(520, 288),
            Y = 118,
            Clips = true,
            Content = { new Image("fx/rays", 620) { Light = true, Alpha = 0.25f }, new Image("fx/glow", 460) { Light = true, Tint = "#FFE9A066" } },
        };
        wall.Add(banners);
        return new Frame("ui/frame_sheet")
        {
            Size = new Vector2(568, 570),
            Position = new Vector2(x, 34),
            Content =
            {
                wall,
                new Label(Text.Key(title), TextLook.DarkBold, 38) { Y = -56, MaxWidth = 520 },
                new Label(Text.Key(hint), TextLook.Faint, 24) { Y = -112, Size = new Vector2(490, 70), Wraps = true, LineHeight = 1.25f },
                button,
            },
        };
    }

    /// <summary>Builds a lock over both doors, with the level at which they open.</summary>
    private Node Lock() => new()
    {
        Name = "LevelLock",
        Size = new Vector2(1190, 586),
        Y = 34,
        MeetsPointer = true,
        Content =
        {
            new Frame("ui/frame_panel") { Stretch = 0, Alpha = 0.94f },
            (m_Padlock = new Image("icons/lock", 240) { Y = 70 }),
            new Label(CommunityManager.Instance.MinimumRequiredLevel.ToString(CultureInfo.InvariantCulture), TextLook.Title, 76) { Y = 20 },
            new Label(Text.Key("CLUBS_FROM_LEVEL", ("LEVEL", $"{CommunityManager.Instance.MinimumRequiredLevel}")), TextLook.Light, 34)
            { Y = -130, MaxWidth = 1000 },
        },
    };

    private void Unlock()
    {
        if (!m_Lock.Active || !CommunityManager.CanJoinOrCreateCommunity) return;
        SaveAndLoadProxy.Instance.Delete(LOCK_SEEN);
        m_Padlock.TweenScale(0.85f, 0.13f, Ease.OutCubic).Delay(BEFORE_OPEN).OnComplete(() =>
        {
            SoundManager.Instance.PlaySound(SoundNames.UNLOCK);
            m_Padlock.Show("icons/unlock");
            m_Padlock.TweenScale(1, FADE, Ease.OutBack);
        });
        m_Lock.TweenAlpha(0, FADE, Ease.Linear).Delay(BEFORE_UNLOCKED).OnComplete(() => m_Lock.Active = false);
    }

    private async void ShowRequest()
    {
        var strip = m_Strip;
        strip.Clear();
        var id = CommunityManager.Instance.AppliedCommunityId;
        // If the player has asked to join a club, that club is shown below the doors, which needs more room.
        m_Panel?.Size = new Vector2(1300, id > 0 ? 800 : 704);
        m_Doors.Y = id > 0 ? 0 : -46;
        if (id <= 0 || await CommunityManager.Instance.GetProfile(id) is not { } club) return;
        if (strip.IsDestroyed || strip.Children.Count > 0 || CommunityManager.Instance.AppliedCommunityId != id) return;
        strip.Add(new Sheet(() =>
        {
            Hide();
            PopupManager.Instance.Show(new CommunityToSee(id));
        })
        {
            Name = "ClubAsked",
            IsLit = true,
            Size = new Vector2(1180, 92),
            Content =
            {
                new CommunityBadgeView(62, club.Badge) { X = -540 },
                new Label(Text.Key("CLUB_CONSIDERS", ("NAME", club.Name)), TextLook.DarkBold, 27) { Pivot = Anchors.Left, X = -490, MaxWidth = 810 },
                new Button("ui/btn_naked_small", Text.Key("CANCEL_REQUEST"), CommunityManager.Instance.RevokeApplication, 26)
                { Name = "RevokeButton", Size = new Vector2(220, 70), X = 464 },
            },
        });
    }
}
