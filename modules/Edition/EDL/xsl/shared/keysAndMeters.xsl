<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:template name="keys">
    <xsl:variable name="keys" select="$visited/visitKeys/visitKey"/>
    <xsl:variable name="shows-comments" select="$edition/displayVisitKeyComment = 'true'"/>
    <xsl:variable name="shows-returned" select="not($record/type = 'I' or $record/type = 'PI')"/>
    <xsl:variable name="shows-prices" select="$edition/displayKeyPrices = 'true'"/>
    <div class="part">
      <xsl:if test="not($keys)">
        <xsl:attribute name="class">part bound</xsl:attribute>
      </xsl:if>
      <!-- Right under a document's title, the table may be parted: the title would go on alone. -->
      <xsl:if test="not(self::keysMeters)"><div class="hold"/></xsl:if>
      <h3>Clés</h3>
      <table>
        <thead>
          <tr class="top">
            <th>Libellé</th>
            <xsl:if test="$shows-comments"><th class="w15 remarks">Commentaires</th></xsl:if>
            <th class="w15">Remises</th>
            <xsl:if test="$shows-returned"><th class="w15">Rendues</th></xsl:if>
            <xsl:if test="$shows-prices">
              <th class="w15">Prix Unitaire</th>
              <th class="w15">Prix TTC</th>
            </xsl:if>
          </tr>
        </thead>
        <tbody>
          <xsl:for-each select="$keys">
            <tr>
              <td><xsl:apply-templates select="key/label"/></td>
              <xsl:if test="$shows-comments">
                <td><xsl:apply-templates select="comments" mode="paragraph"/></td>
              </xsl:if>
              <td class="number"><xsl:apply-templates select="givenQuantity" mode="figure"/></td>
              <xsl:if test="$shows-returned">
                <td class="number"><xsl:apply-templates select="returnedQuantity" mode="figure"/></td>
              </xsl:if>
              <xsl:if test="$shows-prices">
                <td class="number"><xsl:apply-templates select="key/price" mode="amount"/></td>
                <td class="number"><xsl:apply-templates select="totalPrice" mode="amount"/></td>
              </xsl:if>
            </tr>
          </xsl:for-each>
          <xsl:if test="$shows-prices">
            <tr class="total">
              <th colspan="{3 + $shows-comments + $shows-returned}">Total</th>
              <td class="number">
                <xsl:call-template name="sum">
                  <xsl:with-param name="of" select="$record/agreedForKeys[string()] | $keys[not(string($record/agreedForKeys))]/totalPrice"/>
                </xsl:call-template>
              </td>
            </tr>
          </xsl:if>
        </tbody>
      </table>
    </div>
  </xsl:template>

  <xsl:template name="meters">
    <xsl:call-template name="meter-table">
      <xsl:with-param name="heading" select="'Compteurs quittancés'"/>
      <xsl:with-param name="nature" select="'O'"/>
    </xsl:call-template>
    <xsl:call-template name="meter-table">
      <xsl:with-param name="heading" select="'Compteurs privés'"/>
      <xsl:with-param name="nature" select="'P'"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template name="meter-table">
    <xsl:param name="heading"/>
    <xsl:param name="nature"/>
    <xsl:variable name="meters" select="$visited/visitMeters/visitMeter[meterType/meterTypeNature/code = $nature]"/>
    <div class="part">
      <xsl:if test="not($meters)">
        <xsl:attribute name="class">part bound</xsl:attribute>
      </xsl:if>
      <div class="hold"/>
      <h3><xsl:value-of select="$heading"/></h3>
      <table>
        <thead>
          <tr class="top">
            <th class="w20 code">Code</th>
            <th>Numéro de série</th>
            <th class="w15">Type</th>
            <th class="w15 location">Emplacement</th>
            <th class="w15 index">Prec. Index</th>
            <th class="w15 index">Index</th>
          </tr>
        </thead>
        <tbody>
          <xsl:for-each select="$meters">
            <tr>
              <td><xsl:apply-templates select="meter/internalNumber"/></td>
              <td><xsl:apply-templates select="number | meter[not(string(../number))]/number"/></td>
              <td><xsl:apply-templates select="meterType/label"/></td>
              <td><xsl:apply-templates select="meterLocation/label"/></td>
              <td class="number"><xsl:apply-templates select="prevValue" mode="reading"/></td>
              <td class="number"><xsl:apply-templates select="currentValue" mode="reading"/></td>
            </tr>
          </xsl:for-each>
        </tbody>
      </table>
    </div>
  </xsl:template>
</xsl:stylesheet>
