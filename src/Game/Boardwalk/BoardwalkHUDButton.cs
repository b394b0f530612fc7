using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Boardwalk;

/// <summary>The lobby's button to the board: a small piece of the player's own street, with their piece on it.</summary>
public sealed class BoardwalkHUDButton : BaseHUDButton
{
    private const int SECONDS_BETWEEN_SHAKES = 5;

    private const float DIE_X = -42;

    private static readonly Vector2 m_TokenPlace = new(-132, 24), m_ShopPlace = new(236, 104), m_ShopPlaceInside = new(182, 36);

    private readonly CallingLight m_Light = new(new Vector2(700, 322)) { Active = false };
    private readonly Image m_Place = new("board/button_harbour", 420);
    private readonly Image m_Token = new("tokens/boot") { Size = new Vector2(138), Position = m_TokenPlace };
    private readonly Image m_Clock = new("icons/clock", 40) { Position = new Vector2(-36, -34) };
    private readonly Image m_Die = new("dice/jade", 72) { Position = new Vector2(DIE_X, -28), Rotation = 8 };
    private readonly TitleLoop m_Title = new(new Label("", TextLook.Light, 30) { X = 24, MaxWidth = 178 });
    private BoardwalkShopButton? m_Shop;
    private bool m_HasRoomAbove = true;
    private int m_Seconds;

    public BoardwalkHUDButton()
    {
        Name = "BoardButton";
        Insert(0, m_Light);
        Face.Add(
            m_Place, m_Token,
            new Frame("ui/label") { Size = new Vector2(250, 52), Position = new Vector2(66, -34), Content = { m_Title } },
            m_Clock, m_Die);
        foreach (var mark in Features.Bring(static feature => feature.OnDestination(MissionGroupType.Boardwalk.Destination)))
        {
            (mark.Position, mark.Scale) = (new Vector2(150, 60), new Vector2(0.62f));
            Face.Add(mark);
        }
    }

    public override bool IsLit { set => m_Light.Active = value; }

    public override bool HasRoomAbove
    {
        set
        {
            m_HasRoomAbove = value;
            PlaceShop();
        }
    }

    protected override Box Outline => m_Place.Box;

    protected override void OnEnable()
    {
        Hear(BoardwalkEvents.OnDataProcessed, Refresh);
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Refresh();
    }

    protected override void OnClick() => PopupManager.Instance.Show<BoardwalkPopup>();

    private void Refresh()
    {
        var manager = BoardwalkManager.Instance;
        if (manager.BoardwalkData is not { } board)
        {
            Hide();
            return;
        }
        m_Place.Picture = Stage.Current.Host.Pictures[board.Edition.ButtonPicture];
        m_Token.Picture = manager.Token;
        var isReady = manager.CanRollDice;
        var (die, look) = DeluxeDice.Kinds.LastOrDefault(static kind => DeluxeDice.AmountOf(kind.Die) > 0);
        Calls = isReady || PaidRollIntroduction.HasGift;
        m_Die.Active = isReady || die > 0;
        m_Clock.Active = !m_Die.Active;
        m_Title.Look = isReady ? TextLook.Gold : TextLook.Light;
        if (m_Die.Active) m_Die.Picture = Stage.Current.Host.Pictures[isReady ? "icons/dice" : $"dice/{look}"];
        // While the player waits for the next roll, the time alternates with the name of the game.
        m_Title.Title = isReady ? Text.Key("ROLL_NOW") : die > 0 ? InHand(DeluxeDice.AmountOf(die)) : Text.Key("BOARD");
        m_Title.Own = m_Clock.Active ? Times.FormatTimeSeconds(Math.Ceiling(manager.TimeUntilClaim)) : default(Text);
        FollowSale();
        if (m_Die.Active && ++m_Seconds % SECONDS_BETWEEN_SHAKES == 0) Shake(isReady);
    }

    private void FollowSale()
    {
        var dice = AdvertisedDice.Current;
        if (dice == m_Shop?.Dice) return;
        m_Shop?.Destroy();
        m_Shop = dice is null ? null : new(dice);
        if (m_Shop is null) return;
        PlaceShop();
        Add(m_Shop);
    }

    private void PlaceShop()
    {
        if (m_Shop is not null) (m_Shop.Position, m_Shop.Scale) = m_HasRoomAbove ? (m_ShopPlace, Vector2.One) : (m_ShopPlaceInside, new Vector2(0.76f));
    }

    private static Text InHand(long dice) => dice == 1 ? Text.Key("ONE_DIE_IN_HAND") : Text.Key("DICE_IN_HAND", ("AMOUNT", $"{dice}"));

    /// <summary>Shakes the die. If a roll is ready, the piece hops, too, to draw attention.</summary>
    private void Shake(bool isReady)
    {
        m_Die.TweenShake(8, DIE_X, 0.5f, 3).Scenery();
        if (!isReady) return;
        m_Token.TweenY(m_TokenPlace.Y + 30, 0.18f, Ease.OutQuad).Replacing().Scenery();
        m_Token.TweenY(m_TokenPlace.Y, 0.3f, Ease.OutBounce).Delay(0.18f).Scenery();
    }
}
