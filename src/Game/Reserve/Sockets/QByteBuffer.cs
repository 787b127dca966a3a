using System.Buffers.Binary;
using System.Text;

namespace FernWick.Game;

/// <summary>
/// Writes or reads a binary message. Whole numbers stand with their lowest byte first, numbers with decimals with
/// their highest, texts as UTF-8 after a count of two bytes.
/// </summary>
public sealed class QByteBuffer
{
    readonly MemoryStream _stream;
    readonly BinaryWriter? _writer;
    readonly BinaryReader? _reader;

    public QByteBuffer() : this(null) { }

    /// <summary>Reads these bytes; without any, writes new ones.</summary>
    public QByteBuffer(byte[]? data)
    {
        _stream = data is null ? new MemoryStream() : new MemoryStream(data, writable: false);
        if (data is null) _writer = new BinaryWriter(_stream);
        else _reader = new BinaryReader(_stream);
    }

    BinaryWriter Writer => _writer ?? throw new InvalidOperationException("This buffer is there to be read.");
    BinaryReader Reader => _reader ?? throw new InvalidOperationException("This buffer is there to be written.");

    public void WriteByte(byte v) => Writer.Write(v);
    public void WriteInt(int v) => Writer.Write(v);
    public void WriteShort(ushort v) => Writer.Write(v);
    public void WriteLong(long v) => Writer.Write(v);
    public void WriteFloat(float v) => Writer.Write(BinaryPrimitives.ReverseEndianness(BitConverter.SingleToInt32Bits(v)));
    public void WriteDouble(double v) => Writer.Write(BinaryPrimitives.ReverseEndianness(BitConverter.DoubleToInt64Bits(v)));

    public void WriteString(string v)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(v);
        if (bytes.Length > ushort.MaxValue)
            throw new ArgumentException($"A text of {bytes.Length} bytes is too long for a message: at most {ushort.MaxValue}.");
        WriteShort((ushort)bytes.Length);
        WriteBytes(bytes);
    }

    /// <summary>The bytes alone, without their count.</summary>
    public void WriteBytes(byte[] v) => Writer.Write(v);

    public void Flush() => Writer.Flush();

    public byte[] ToBytes()
    {
        ObjectDisposedException.ThrowIf(!_stream.CanRead, this);
        _writer?.Flush();
        return _stream.ToArray();
    }

    public byte ReadByte() => Reader.ReadByte();
    public int ReadInt() => Reader.ReadInt32();
    public ushort ReadShort() => Reader.ReadUInt16();
    public long ReadLong() => Reader.ReadInt64();
    public float ReadFloat() => BitConverter.Int32BitsToSingle(BinaryPrimitives.ReverseEndianness(Reader.ReadInt32()));
    public double ReadDouble() => BitConverter.Int64BitsToDouble(BinaryPrimitives.ReverseEndianness(Reader.ReadInt64()));
    public string ReadString() => Encoding.UTF8.GetString(ReadBytes(ReadShort()));

    /// <summary>A count of four bytes, then that many bytes.</summary>
    public byte[] ReadBytes() => ReadBytes(ReadInt());

    /// <summary>That many bytes, or as many as are left.</summary>
    public byte[] ReadBytes(int len)
    {
        if (len < 0) throw new InvalidDataException($"A message can't hold {len} bytes.");
        return Reader.ReadBytes((int)Math.Min(len, _stream.Length - _stream.Position));
    }

    public void Close()
    {
        _writer?.Close();
        _reader?.Close();
        _stream.Close();
    }
}
