using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Shop;
using Quillfern.Game.Shop.Stamps;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Vault;

/// <summary>The bank from inside. The chips belong to the player as soon as the key is spent; turning the handle is only for fun.</summary>
internal sealed class VaultRoom : Node
{
    private const float FADE_SECONDS = 0.25f;
    private const float BESIDE_FIGURE = 330;
    private const float DOOR_SECONDS = 0.6f, UNTIL_REWARD = 1, UNTIL_CORNERS = 1.5f, UNTIL_STAMPED = 1;

    private static readonly Vector2 m_BesideDoor = new(484, -26);

    /// <summary>
    /// The distance from the middle to the far end of the panel beside the door, and the width of the tiles of open tables at the window's
    /// edge.
    /// </summary>
    private const float END = 904, TILES = 190;

    private readonly VaultDoor m_Door = new() { Position = new Vector2(-376, -26), Scale = new Vector2(0.9f) };
    private readonly Image m_Walls = new("scenes/bank") { Stretch = 0, Scaling = Scaling.Cover };
    private readonly Image[] m_Figures =
    [
        new() { Anchor = Anchors.BottomLeft },
        new() { Anchor = Anchors.BottomRight, Pivot = Anchors.BottomLeft, Scale = new Vector2(-1, 1) },
    ];
    private readonly Node m_Group, m_Corners;
    private readonly StampCardCorner m_Stamps = VaultManager.Instance.GetVisual().Adornment is null ? new() : new(BESIDE_FIGURE);
    private Node m_Beside;
    private Reward? m_Won;
    private readonly Busy m_Opening = new();
    private readonly int m_LevelBefore = VaultManager.Instance.VaultData?.Level ?? 0;
    private readonly long m_LedBefore = GamesControllerEvents.OnLedToTable.TimesRaised;
    private bool m_HasLeft;

    public VaultRoom(Action close)
    {
        (Stretch, Alpha) = (0, 0);
        (m_Door.Opened, m_Door.Grasped) = (ShowOpened, () => (m_Beside as VaultHint)?.WithdrawHelp());
        m_Beside = new VaultSheet(Open) { Position = m_BesideDoor };
        m_Group = new Node { Content = { m_Door, m_Beside } };
        m_Corners = new SceneCorners("Vault", Explain, close, FriendsButton.Make(), new MenuButton()) { m_Stamps };
        Add([new Blocker(), m_Walls, m_Group, .. m_Figures, m_Corners]);
        if (VaultManager.Instance.ShowDebugWindow && UserManager.Instance.Information.Developer) Add(new VaultDebug());
        Dress();
    }

    internal VaultDoor Door => m_Door;

    /// <summary>Called when the player leaves. Lets the chips fly to the purse if they haven't yet, and announces a larger vault.</summary>
    public void Leave()
    {
        m_HasLeft = true;
        Pay();
        AnnounceGrowth();
    }

    /// <summary>Lets the player turn the handle, after the key has been spent.</summary>
    internal void Turn(Reward won)
    {
        m_Won = won;
        // The stamp card would distract the player from the handle. A stamp for a key that they have just bought is pressed on first.
        this.DelayedAction(m_Stamps.Leave, UNTIL_STAMPED);
        Put(new VaultHint(m_Door.TurnByItself) { Position = m_BesideDoor });
        m_Door.Unlock();
    }

    protected override bool Arranges => true;

    /// <summary>
    /// Moves the room to the left while tables are open. Otherwise the tiles of these tables, at the window's edge, would cover the panel
    /// beside the door.
    /// </summary>
    protected override void Arrange() =>
        m_Group.X = GamesController.Instance.Games.Count > 0 && !WindowShape.IsTall ? Math.Min(0, Extent.X / 2 - TILES - END) : 0;

    protected override void OnStart()
    {
        this.TweenAlpha(1, FADE_SECONDS);
        SoundManager.Instance.PlaySound(SoundNames.VAULT_LANDING);
    }

    protected override void OnEnable() => Hear(VaultEvents.OnVaultChanged, Refresh);

    private static void Explain() => PopupManager.Instance.Show(
        new TipObject(TipId.Vault, Text.Key(BySize("TIP_VAULT", "VAULT_LARGEST_HELP_TEXT", "TIP_VAULT_INTRO"))) { IsLong = true, IsAsked = true });

    /// <summary>Returns what fits a vault that can still grow, one of the largest size, or one of which that isn't known.</summary>
    private static string BySize(string growing, string largest, string unknown) =>
        VaultManager.Instance.VaultData?.IsLargest switch { false => growing, true => largest, null => unknown };

    private void Dress()
    {
        var look = VaultManager.Instance.GetVisual();
        m_Door.Wear(look);
        m_Walls.Tint = look.Light ?? Colour.White;
        foreach (var figure in m_Figures) figure.Picture = look.Adornment is { } name ? Stage.Current.Host.Pictures[name + "_corner"] : null;
    }

    /// <summary>Updates the room, for example after a new day or a new key. Anything that the player is busy with stays as it is.</summary>
    private void Refresh()
    {
        if (m_Opening.IsOn || m_Beside is not VaultSheet) return;
        Dress();
        m_Beside.Destroy();
        m_Group.Add(m_Beside = new VaultSheet(Open) { Position = m_BesideDoor });
    }

    /// <summary>
    /// Tells the player if the vault now holds more than before. A vault grows when the player opens it full, unless it already has the
    /// largest size. Players who have gone from the vault to a table are told in the lobby.
    /// </summary>
    private void AnnounceGrowth()
    {
        // When the program ends, the manager may already be gone. During a restart, the popup would close again at once.
        if (!VaultManager.HasInstance || ApplicationManager.Instance.Restarting || !(VaultManager.Instance.VaultData?.Level > m_LevelBefore)) return;
        if (GamesControllerEvents.OnLedToTable.TimesRaised != m_LedBefore) PopupManager.Instance.EnqueuePopup<VaultLevelUpPopup>();
        else PopupManager.Instance.Show<VaultLevelUpPopup>();
    }

    /// <summary>Opens the vault. The task ends when the vault is open, or when the player has decided against it.</summary>
    private async Task Open()
    {
        var reward = await m_Opening.During(async () => await GetKey() ? await VaultManager.Instance.OpenVault() : null);
        if (reward is null) Refresh();
        else if (m_HasLeft)
        {
            // The reward is shown last, so that it covers the announcement.
            AnnounceGrowth();
            PopupManager.Instance.Show(reward);
        }
        else Turn(reward);
    }

    /// <summary>
    /// Asks the player to confirm that a key is spent, or sells them one. A key that they buy is spent without a question, unless they have
    /// left in the meantime.
    /// </summary>
    private async Task<bool> GetKey()
    {
        if (VaultManager.Instance.Keys == 0)
            return VaultManager.Instance.VaultProduct is { } key && await ShopManager.Instance.PurchaseForUse(key, "vault", () => !m_HasLeft);
        var answer = new TaskCompletionSource<bool>();
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("USE_KEY_DECISION_TITLE"),
            Message = Text.Key(BySize("USE_KEY_DECISION_MESSAGE", "USE_KEY_LARGEST_MESSAGE", "USE_KEY_MESSAGE")),
            YesAction = () => answer.TrySetResult(true),
            NoAction = () => answer.TrySetResult(false),
        });
        return await answer.Task;
    }

    private void Put(Node beside)
    {
        m_Beside.Destroy();
        m_Group.Add(m_Beside = beside);
        beside.Scale = new Vector2(0.5f);
        beside.TweenScale(1, 0.33f, Ease.OutExpo);
    }

    private void ShowOpened(int open)
    {
        var hint = m_Beside as VaultHint;
        hint?.Show(open);
        if (open < VaultLock.CIRCLES) return;
        hint?.Leave();
        m_Corners.Active = false;
        Run(Swing());
    }

    private IEnumerator Swing()
    {
        m_Door.Swing();
        foreach (var figure in m_Figures) Hop(figure);
        yield return new Seconds(DOOR_SECONDS);
        m_Group.TweenShake(5, m_Group.X, 0.5f, 3);
        Put(new CollectedAmount(m_Won?.Amount ?? 0) { Position = new Vector2(500, -10) });
        yield return new Seconds(UNTIL_REWARD);
        if (m_Won is { } won) PopupManager.Instance.Show(won);
        m_Won = null;
        yield return new Seconds(UNTIL_CORNERS);
        m_Corners.Active = true;
    }

    /// <summary>Stretches a figure upwards from its foot, and lets it settle.</summary>
    private static void Hop(Image figure)
    {
        var rest = figure.Scale;
        figure.TweenScale(rest * new Vector2(0.97f, 1.14f), 0.16f, Ease.OutQuad).OnComplete(() => figure.TweenScale(rest, 0.5f, Ease.OutBack));
    }

    private void Pay()
    {
        if (m_Won is { } won) (won with { From = new Vector2(-300, -60) }).Fly();
        m_Won = null;
    }

    private sealed class CollectedAmount : Node
    {
        public CollectedAmount(long chips)
        {
            foreach (var part in (Node[])[
                new Image("fx/rays", 1300) { Light = true, Alpha = 0.5f }, new Image("fx/glow", 1100) { Light = true, Tint = "#FFB84A70" },
                new Label(Text.Key("YOU_COLLECTED"), TextLook.Title, 60) { Y = 150, MaxWidth = 760 },
                new Label(Amounts.Written(chips), TextLook.Hero, 175) { Name = "CollectedAmount", Y = 10, MaxWidth = 800 },
                Celebration.Sparks(new Vector2(700, 360))]) Add(part);
        }
    }
}
