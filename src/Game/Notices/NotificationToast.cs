using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>
/// A letter with news. In the lobby, most letters hang from the upper edge. Pembrik brings letters that soon become worthless, such as
/// invitations, and every letter at a table. He holds them in a corner without seats. A letter disappears after some seconds.
/// </summary>
public sealed class NotificationToast : Node
{
    /// <summary>How long a letter has to be visible to be read.</summary>
    public const float SECONDS_TO_READ = 2;

    /// <summary>How long an urgent letter stays if another one waits.</summary>
    private const float SECONDS_TO_ANSWER = 7;

    private readonly Letter m_Letter;
    private readonly Seconds m_Reading = new(SECONDS_TO_READ), m_Answering = new(SECONDS_TO_ANSWER);

    public NotificationToast(Notification notification) : this(notification, Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) { }

    internal NotificationToast(Notification notification, bool isAtTable)
    {
        (Notification, Stretch, Layer) = (notification, 0, isAtTable && !notification.IsFleeting ? UiLayers.TableNotices : UiLayers.Notices);
        m_Letter = notification.IsFleeting || isAtTable ? new BroughtLetter(this, isAtTable) : new HangingLetter(this);
        Add(m_Letter);
        // A letter at the upper edge of the lobby covers nothing that the player may want to read.
        if (m_Letter is BroughtLetter) Attention.Latest = this;
    }

    public Notification Notification { get; }

    /// <summary>What the letter is to <see cref="Attention"/> while it is on the screen.</summary>
    public Unasked Kind => Notification.IsUrgent ? Unasked.UrgentLetter
        : m_Letter is BroughtLetter ? Unasked.OpenLetter : Unasked.HangingLetter;

    public bool IsLeaving { get; private set; }

    /// <summary>Whether the letter has been visible long enough to be read.</summary>
    public bool IsRead => m_Reading.IsOver();

    /// <summary>Whether this letter may be replaced by an urgent one that waits.</summary>
    public bool IsReplaceable => !Notification.IsUrgent || m_Answering.IsOver();

    public void Leave()
    {
        if (IsLeaving) return;
        IsLeaving = true;
        Interactable = false;
        m_Letter.Go(Destroy);
    }

    protected override void OnStart()
    {
        m_Letter.Come();
        SoundManager.Instance.PlaySound(m_Letter.Sound);
        Run(LeaveInTime());
    }

    /// <summary>Opens what the letter is about. If there is nothing to open, opens the letter box.</summary>
    internal void Open()
    {
        (Notification.Action ?? PopupManager.Instance.Show<MessagesPopup>)();
        Leave();
    }

    private IEnumerator LeaveInTime()
    {
        yield return new Seconds(Notification.TimeLeft);
        Leave();
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Letter.Fit(Extent);

    /// <summary>Decides what a letter looks like, and how it appears and disappears.</summary>
    internal abstract class Letter(NotificationToast toast) : Node
    {
        protected Notification News => toast.Notification;

        public abstract string Sound { get; }

        /// <summary>Sets the letter's size and its final place, for a window with this canvas.</summary>
        public abstract void Fit(Vector2 canvas);
        public abstract void Come();
        public abstract void Go(Action gone);

        /// <summary>Creates the buttons. After a press, the letter disappears as soon as the answer has been handled.</summary>
        protected Row Buttons(float width)
        {
            var row = new Row { Spacing = 12 };
            if (News.Gift is not null) row.Add(GiftButton(width));
            foreach (var answer in News.Extra is { } extra ? [.. News.Buttons, extra] : News.Buttons)
                row.Add(new Button(answer.Picture, answer.Label, async () =>
                {
                    await answer.Press();
                    toast.Leave();
                }, 28)
                { Name = answer.Name, Size = new Vector2(width, 76) });
            return row;
        }

        private Button GiftButton(float width)
        {
            Button? button = null;
            button = new Button("ui/btn_green_small", Text.Key("TAKE_GIFT"), async () =>
            {
                button!.Interactable = false;
                await GiftLetters.Claim(News, isInBox: false);
                toast.Leave();
            }, 28)
            { Name = "TakeGiftButton", Size = new Vector2(width, 76) };
            return button;
        }

        protected Node Paper(Vector2 size)
        {
            Node paper = News.Action is null && !News.CanWait ? new Frame("ui/frame_sheet") : new Sheet(toast.Open);
            (paper.Name, paper.Size) = ("Letter", size);
            return paper;
        }
    }
}
