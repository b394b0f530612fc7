using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>A chest falls, opens, gives its things one by one and lays them all out. A press ends the wait that is on, and never two.</summary>
internal sealed class ChestShow : Node
{
    private const float FADE_SECONDS = 0.33f;
    private const float REWARD_STAYS = 3;
    private const float UNTIL_HINT = 3;
    private const int FIREWORKS = 3;

    private readonly OpenedChest m_Opened;
    private readonly Action m_Close;
    private readonly ChestStage m_Stage;
    private readonly Label m_Left = new("", TextLook.Gold, 32);
    private readonly Node m_LeftPlate;
    private readonly Node m_Overview = new();
    private readonly Node m_Group;
    private RewardCards? m_Cards;
    private bool m_IsPressed, m_IsOver;

    public ChestShow(OpenedChest opened, Action close)
    {
        (m_Opened, m_Close, m_Stage) = (opened, close, new ChestStage(opened.Chest));
        Stretch = 0;
        Alpha = 0;
        m_LeftPlate = new Frame("ui/label") { Size = new Vector2(196, 54), Y = -462, Scale = Vector2.Zero, Content = { m_Left } };
        m_Group = new Node { Content = { m_Stage, m_LeftPlate, m_Overview } };
        Add(new Image("scenes/garden") { Stretch = 0, Scaling = Scaling.Cover });
        Add(new Shade("#0B1526D8", "#0B152690") { Stretch = 0 });
        Add(new Blocker(0, GoOn) { Name = "ChestShow" });
        Add(m_Group);
    }

    /// <summary>Where a reward lies, counted from the middle of the screen.</summary>
    public Vector2 PlaceOf(int reward) => m_Cards?.PlaceOf(reward) ?? Vector2.Zero;

    /// <summary>What a press does, wherever it hits.</summary>
    public void GoOn()
    {
        if (m_IsOver) m_Close();
        else m_IsPressed = true;
    }

    protected override void OnStart()
    {
        this.TweenAlpha(1, FADE_SECONDS);
        Run(Play());
    }

    protected override bool Arranges => true;

    protected override void Arrange() => m_Group.Scale = new Vector2(Math.Min(WindowShape.Grown, Extent.X / 1640));

    private IEnumerator Play()
    {
        yield return Pause(0.2f);
        m_Stage.Fall();
        yield return Pause(0.833f);
        m_Stage.Open();
        yield return Pause(0.733f);
        m_Stage.MakeRoom();
        for (var i = 0; i < m_Opened.Rewards.Count; i++) yield return Reveal(i);
        yield return LayOut();
    }

    private IEnumerator Reveal(int number)
    {
        if (number > 0)
        {
            m_Stage.Throw();
            yield return new Seconds(0.07f);
        }
        ShowLeft(m_Opened.Rewards.Count - number - 1);
        SoundManager.Instance.PlaySound(SoundNames.REWARD_REVEAL_ITEM, oneShot: true);
        var reward = new RisingReward(m_Opened.Rewards[number], m_Stage.Opening);
        m_Stage.Inside.Add(reward);
        reward.Rise();
        yield return Pause(0.75f);
        reward.Arrive();
        yield return Pause(REWARD_STAYS);
        reward.Leave();
    }

    private void ShowLeft(int left)
    {
        m_Left.Text = Text.Key("X_MORE", ("AMOUNT", $"{left}"));
        if (left == 0) m_LeftPlate.TweenScale(0, 0.2f, Ease.InBack);
        else
        {
            m_LeftPlate.TweenScale(1.2f, 0.15f, Ease.OutQuad);
            m_LeftPlate.TweenScale(1, 0.15f, Ease.InQuad).Delay(0.15f);
        }
    }

    private IEnumerator LayOut()
    {
        m_Stage.Close(isShown: RewardCards.HasOneRow(m_Opened.Rewards.Count));
        yield return new Seconds(0.27f);
        SoundManager.Instance.PlaySound(SoundNames.RECEIVED_CHEST_OVERVIEW);
        var title = new Label(Text.Key("RECEIVED"), TextLook.Title, 76) { Y = 396, Scale = Vector2.Zero };
        m_Cards = new RewardCards(m_Opened.Rewards) { Y = RewardCards.HasOneRow(m_Opened.Rewards.Count) ? 96 : 20 };
        m_Overview.Add(title);
        m_Overview.Add(m_Cards);
        m_Overview.Add(Celebration.Rain());
        title.TweenScale(1, 0.15f);
        if (!m_Opened.Chest.HasTag(ItemTags.CLASSIC_CHEST)) FireworkManager.Instance.Celebrate(FIREWORKS);
        yield return m_Cards.Appear();
        Add(new RoundButton("ui/btn_round_red", "icons/close", m_Close, 112) { Name = "CloseButton", Anchor = Anchors.TopRight, Pivot = Anchors.Centre, Position = new Vector2(-100, -94) });
        m_IsOver = true;
        yield return new Seconds(UNTIL_HINT);
        var hint = new Label(Text.Key("TAP_TO_CONTINUE"), TextLook.Light, 30) { Anchor = Anchors.Bottom, Pivot = Anchors.Centre, Y = 44, Scale = Vector2.Zero };
        Add(hint);
        hint.TweenScale(1, 0.5f, Ease.InOutSine).OnComplete(() => hint.TweenScale(0.95f, 0.75f, Ease.InOutSine).Forever(Rounds.Yoyo));
    }

    /// <summary>Ends with the next press.</summary>
    private IEnumerator Pause(float seconds)
    {
        m_IsPressed = false;
        var wait = new Seconds(seconds);
        yield return new Until(() => m_IsPressed || wait.IsOver());
        m_IsPressed = false;
    }
}
